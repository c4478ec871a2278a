#include "shell/help/screens.h"

#include "classes/screens.h"
#include "shell/help/about.h"
#include "shell/help/pages.h"
#include "shell/help/tutorial_options.h"

namespace shell {

using namespace classes;

void nameHelpScreens() {
    nameScreen<About>("About", Needs::Nothing);
    nameScreen<tutorial_options>("tutorial_options", Needs::Nothing);
    const auto openPage = [](const Arguments& arguments) {
        arguments.needed(0, "the page, 1 to 3");
        html_call_form(arguments.number(0, 1, 3));
    };
    nameProgram("html_call_form", openPage, Needs::Nothing);
}

}  // namespace shell
