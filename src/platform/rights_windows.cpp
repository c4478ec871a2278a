// clang-format off
#include <windows.h>
#include <aclapi.h>
// clang-format on

#include <QDir>
#include <vector>

#include "platform/rights.h"

namespace platform {

namespace {

class Token {
   public:
    ~Token() {
        if (handle) CloseHandle(handle);
    }
    HANDLE handle = nullptr;
};

}  // namespace

bool CheckDirectoryRights(const QString& tcName, quint32 tuAccess) {
    const std::wstring folder = QDir::toNativeSeparators(tcName).toStdWString();
    constexpr SECURITY_INFORMATION parts =
        OWNER_SECURITY_INFORMATION | GROUP_SECURITY_INFORMATION | DACL_SECURITY_INFORMATION;
    DWORD length = 0;
    GetFileSecurityW(folder.c_str(), parts, nullptr, 0, &length);
    std::vector<std::byte> descriptor(length);
    if (length == 0 || !GetFileSecurityW(folder.c_str(), parts, descriptor.data(), length, &length))
        return false;

    Token own, impersonated;
    if (!OpenProcessToken(GetCurrentProcess(), TOKEN_DUPLICATE | TOKEN_QUERY, &own.handle) ||
        !DuplicateToken(own.handle, SecurityImpersonation, &impersonated.handle))
        return false;

    GENERIC_MAPPING mapping = {FILE_GENERIC_READ, FILE_GENERIC_WRITE, FILE_GENERIC_EXECUTE,
                               FILE_ALL_ACCESS};
    DWORD wanted = tuAccess;
    MapGenericMask(&wanted, &mapping);
    PRIVILEGE_SET privileges;
    DWORD size = sizeof privileges, granted = 0;
    BOOL isGranted = FALSE;
    return AccessCheck(descriptor.data(), impersonated.handle, wanted, &mapping, &privileges, &size,
                       &granted, &isGranted) &&
           isGranted && granted != 0;
}

void letEverybodyWrite(const QString& folder) {
    std::wstring name = QDir::toNativeSeparators(QDir(folder).path()).toStdWString();
    BYTE users[SECURITY_MAX_SID_SIZE];
    DWORD size = sizeof users;
    if (!CreateWellKnownSid(WinBuiltinUsersSid, nullptr, users, &size)) return;
    // What is in the folder, now and later, takes it over.
    EXPLICIT_ACCESSW change = {};
    change.grfAccessPermissions =
        FILE_GENERIC_READ | FILE_GENERIC_WRITE | FILE_GENERIC_EXECUTE | DELETE;
    change.grfAccessMode = GRANT_ACCESS;
    change.grfInheritance = SUB_CONTAINERS_AND_OBJECTS_INHERIT;
    change.Trustee.TrusteeForm = TRUSTEE_IS_SID;
    change.Trustee.ptstrName = reinterpret_cast<LPWSTR>(users);

    PACL present = nullptr, wanted = nullptr;
    PSECURITY_DESCRIPTOR descriptor = nullptr;
    if (GetNamedSecurityInfoW(name.data(), SE_FILE_OBJECT, DACL_SECURITY_INFORMATION, nullptr,
                              nullptr, &present, nullptr, &descriptor) != ERROR_SUCCESS)
        return;
    if (SetEntriesInAclW(1, &change, present, &wanted) == ERROR_SUCCESS)
        SetNamedSecurityInfoW(name.data(), SE_FILE_OBJECT, DACL_SECURITY_INFORMATION, nullptr,
                              nullptr, wanted, nullptr);
    LocalFree(wanted);
    LocalFree(descriptor);
}

}  // namespace platform
