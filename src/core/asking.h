// Everything that the program says to a person or asks of him: messages, questions, notices, and the
// system's choosers. The windows answer it; in a test a script does (tests/support/answers.h).
//
//     if (!asking().agree("DELETE?", "Delete this account?")) return;
#pragma once

#include <QList>
#include <QString>
#include <chrono>
#include <optional>

namespace core {

enum class Icon { None, Stop, Question, Exclamation, Information };
enum class Buttons { Ok, OkCancel, YesNo, YesNoCancel };
enum class Button { Ok, Yes, No, Cancel };
// Plays as the box comes up: the sound that the user has chosen for warnings, or one of the three
// that come with the program.
enum class Sound { None, Warning, Exclamation, CriticalStop, Error };

struct Message {
    QString title;
    QString text;
    Icon icon = Icon::None;
    Buttons buttons = Buttons::Ok;
    std::optional<Button> preferred = {};  // what Enter presses; the first one unless given
    Sound sound = Sound::None;
};

struct TextQuestion {
    QString title;
    QString prompt;
    QString text = {};  // stands in the box
};

struct FileQuestion {
    enum class For { Opening, Saving };
    struct Filter {
        QString description;  // "ZRV Backup Files (*.ZIP only)"
        QString pattern;      // "*.ZIP"; several are divided by semicolons
    };

    QString title;
    QString prompt = {};         // beside the file's name
    QString button = {};         // instead of Open or Save
    QList<Filter> filters = {};  // the first one holds at first; none: all files
    QString folder = {};         // to begin in
    For purpose = For::Opening;
    bool anyName = false;  // takes what was typed, a name that no file can have too
};

struct FolderQuestion {
    QString title;
    QString prompt = {};
    QString folder = {};  // to begin in
    bool typed = false;   // the path may be typed, too
};

class Asking {
   public:
    virtual ~Asking() = default;

    // Closing the box is Cancel where there is such a button, else No, else OK.
    virtual Button show(const Message& message) = 0;
    void tell(const QString& title, const QString& text, Icon icon = Icon::Exclamation);
    bool agree(const QString& title, const QString& text, Button preferred = Button::Yes);

    // Nothing when the person cancels.
    virtual std::optional<QString> askText(const TextQuestion& question) = 0;
    // Full paths and a printer's name; empty when the person cancels. A folder ends in a separator.
    // The program's working folder stays as it was.
    virtual QString chooseFile(const FileQuestion& question) = 0;
    virtual QString chooseFolder(const FolderQuestion& question) = 0;
    virtual QString choosePrinter(const QString& current) = 0;

    // Screens that are needed where there are no windows, by the names under which they are known.
    virtual bool FILE_ASK2UPDATE(const QString& stem) = 0;  // may an older file be converted?
    virtual void FILE_CLIENT_INFORMATION() = 0;             // comes back when it is closed
    virtual bool FILE_ARCHIVE_TEMP_MSG() = 0;               // go on in an archive copy?

    // The panel that shows the selected client while no command runs (FILESELECTED).
    virtual void showStatusPanel(bool visible) = 0;
    virtual void updateStatusPanel() = 0;  // reads the selected client again

    // A notice stands in the upper right corner, one at a time: a new one takes the place of the old.
    enum class Notice {
        Passing,  // until the next key or click
        Staying,  // until it is cleared
    };
    virtual void notice(const QString& text, Notice kind = Notice::Passing) = 0;
    virtual void clearNotice() = 0;
    // Comes back when a key was pressed, the mouse clicked, or the time is over.
    virtual void noticeAndWait(const QString& text,
                               std::optional<std::chrono::seconds> time = {}) = 0;
};

// Whoever answers at present: the windows, from the program's start on.
Asking& asking();
Asking* setAsking(Asking* asking);  // not owned; answers who it was before

}  // namespace core
