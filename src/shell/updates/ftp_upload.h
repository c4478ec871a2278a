// Sends a file of any kind to the maker's upload server. Only support opens it.
#pragma once

#include "classes/a_form.h"

namespace shell {

class ftp_upload : public classes::a_form {
    Q_OBJECT

   public:
    ftp_upload();

   private:
    void chooseFile();
    void upload();

    classes::a_textbox* const txtSourceFile;
    classes::a_textbox* const txtFileSize;
};

}  // namespace shell
