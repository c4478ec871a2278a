// The passwords that guard options, on two levels. PWD.DAT in the system folder has them as salted hashes, or
// in plain where an older release has written it.
#pragma once

#include <QString>

namespace shell {

struct Passwords {
    static constexpr int Longest = 10;

    // Where the file is missing, it is made with those of the installation. Both throw TableError.
    static Passwords load();
    void save() const;  // hashed, and the second master password as the installation has it

    // In any letter case. One that is missing from the file matches nothing.
    bool accepts(const QString& typed, bool master_only) const;

    QString pwd_master1, pwd_master2, pwd_sub1, pwd_sub2;  // hashed, or in plain
};

}  // namespace shell
