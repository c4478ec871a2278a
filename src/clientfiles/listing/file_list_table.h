// The list of known client files: the table ZRV_FILES in the system folder, a row for each folder and
// name, with copies of what the file's profile and chart say. All programs that were started with ALL
// share it, so rows are always found by their folder and name, whatever the letter case.
#pragma once

#include <QDate>
#include <QStringList>
#include <functional>
#include <optional>

#include "core/client/client_files.h"
#include "tables/row_list.h"
#include "tables/table.h"

namespace clientfiles {

// What screens say about a row.
struct ListedFile {
    static ListedFile of(const tables::RowList::Row& row);
    static ListedFile at(const QString& stem);  // folder and name alone
    QString stem() const { return FOLDER + FILENAME; }
    bool fits() const;  // cut off, or without its blanks, a row would name another client

    QString FOLDER;  // ends in a separator
    QString FILENAME;
    QString COMPANY = {};
    QDate YR_END = {};
    QDate LAST_MODI = {};
};

// The place of the first of these files that is among the rows; 0 when none is.
int firstRowOf(const tables::RowList& rows, const QStringList& stems);

class FileListTable {
   public:
    static constexpr int NameWidth = 40, FolderWidth = 80;

    static QString path();
    static bool exists();
    // Opens it, shared. One that lacks fields, tags or rows throws Damaged.
    FileListTable();

    // All fields but TIMESTAMP, in the order of a tag; FOLDER and FILENAME as the disk has them.
    tables::RowList rows(QByteArrayView tag) const;
    static tables::RowList noRows();
    QString firstCompany() const;  // his stem
    int FL_COUNT();
    bool llPackFile = false;  // it is known to hold removed rows

    // Files are paths of profiles; folders end in a separator. A file whose name or folder has no room
    // in a row is not listed, and the person is told so.
    bool IN_FILELIST(const QString& file) const;
    int HOWMANY_UM(const QString& folder) const;  // that are not listed yet
    void ADD_FILE(const QString& file);           // one that is listed stays as it is
    void ADD_FOLDER(const QString& folder);       // those that are listed are read again
    // The same, with removed rows brought back; those of files that are gone from it leave the list.
    void addrestoredfiles(const QString& folder);

    void remove(const QString& stem);
    int countBelow(const QString& folder) const;  // in it and in its sub-folders
    void removeBelow(const QString& folder);
    void rename(const QString& stem, const QString& newName);
    void readAgain(const QString& stem);  // if it is listed

    // Opens no table but those of clients whose chart was written since their row.
    void FL_QUICKREFRESH();
    enum class Folders { All, Data, Others };
    struct Questions {
        std::function<bool(const QString& lcZRVFile)> add;  // "ABC.B1", new in the data folder
        std::function<bool(const ListedFile&)> remove;      // gone from another folder
    };
    void FL_REFRESH(Folders option, const Questions& ask);
    bool FL_CLEANUP(bool showMessages = true);  // false: somebody else has it open

   private:
    friend void POPULATE_FILELIST();
    class Pass;

    tables::Table table_;
};

void MAKE_FILELIST();      // empty, in the place of one that is there
void POPULATE_FILELIST();  // from the data folder, without a question
void FL_PACKFILE();        // unless somebody has it open
void FL_REINDEX();         // nobody may have it open

// Makes and fills the list when there is none, or when it is damaged and the person agrees. Nothing
// when he does not.
std::optional<FileListTable> openFileList();
// For whoever has made a client file and has not the list at hand. Where there is no list yet, its
// first filling will do. Asks and throws nothing.
void ADD_FILE(const QString& file);
// For whoever has replaced one, or changed its profile; asks and throws nothing.
void readAgain(const QString& stem);

// The quick refresh runs whenever the File Listing opens.
bool isAlwaysRefreshed();
void setAlwaysRefreshed(bool llAlways_Refresh);

}  // namespace clientfiles
