#include "classes/look.h"
#include "shell/program.h"

int main(int argc, char** argv) {
    classes::Application application(argc, argv);
    classes::look::dress(application);
    shell::Program program(application);
    return program.start() ? program.run() : 0;
}
