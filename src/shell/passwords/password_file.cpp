#include "shell/passwords/password_file.h"

#include "core/configuration/installation.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "platform/secrets.h"
#include "tables/file.h"
#include "tables/memory_file.h"

namespace shell {

namespace {

QString passwordPath() { return tables::actualPath(core::settings().gcSysFiles + "PWD.DAT"); }
QString installedPassword(const QString& name) {
    return core::installationSetting("Passwords/" + name);
}
QString comparable(const QString& password) { return password.trimmed().toUpper(); }

QString hashedPassword(const QString& held) {
    if (platform::isSaltedHash(held)) return held;
    return comparable(held).isEmpty() ? QString() : platform::saltedHash(comparable(held));
}

}  // namespace

Passwords Passwords::load() {
    if (!core::exists(passwordPath()))
        Passwords{installedPassword("Master1"),
                  {},
                  installedPassword("Secondary1"),
                  installedPassword("Secondary2")}
            .save();
    const auto file = tables::MemoryFile::read(passwordPath());
    return {file.text("pwd_master1"), file.text("pwd_master2"), file.text("pwd_sub1"),
            file.text("pwd_sub2")};
}

void Passwords::save() const {
    tables::MemoryFile file;
    file.set("pwd_master1", hashedPassword(pwd_master1));
    file.set("pwd_master2", hashedPassword(installedPassword("Master2")));
    file.set("pwd_sub1", hashedPassword(pwd_sub1));
    file.set("pwd_sub2", hashedPassword(pwd_sub2));
    file.write(passwordPath());
}

bool Passwords::accepts(const QString& typed, bool master_only) const {
    const QString password = comparable(typed);
    const auto is = [&](const QString& held) {
        return platform::isSaltedHash(held) ? platform::matchesHash(password, held)
                                            : password == comparable(held);
    };
    return !password.isEmpty() &&
           (is(pwd_master1) || is(pwd_master2) || (!master_only && (is(pwd_sub1) || is(pwd_sub2))));
}

}  // namespace shell
