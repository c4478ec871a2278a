#include "classes/controls/document_box.h"

#include <QApplication>
#include <QClipboard>
#include <QVBoxLayout>

#include "support/at_desk.h"
#include "support/files.h"

using classes::DocumentBox;
using core::Button;

namespace {

struct Document : AtDesk {
    Document() {
        (new QVBoxLayout(&screen))->addWidget(box);
        box->doc_controls_on_off(true);
    }
    void choose(const Answers::Answer& file) {
        answers.expect("Select File", file);
        press("cmdDocFile");
    }
    // "...", Open Document, Open Folder, Clear and the notes.
    QString enabled() {
        QString states;
        for (auto name : {"cmdDocFile", "cmdOpenDoc", "cmdFileLocation", "cmdClear", "edtDocNotes"})
            states += control(name)->isEnabled() ? '+' : '-';
        return states;
    }

    classes::a_form screen{"document", "Document"};
    DocumentBox* box = new DocumentBox(DocumentBox::Of::Account);
};

TEST_F(Document, IsLinkedOpenedAndUnlinked) {
    const QString file = user.path("Łódź, lease.pdf");
    writeFile(file, "lease");
    in(screen, [&] {
        EXPECT_EQ(enabled(), "+----");
        choose(file);
        EXPECT_EQ(answers.files.back().folder, core::settings().gcDataDir);
        EXPECT_EQ(enabled(), "+++++");
        EXPECT_TRUE(std::get<QString>(box->txtDocFile->entry()).contains("%u0141"));
        type("Signed");

        box->doc_controls_on_off(false);
        EXPECT_EQ(enabled(), "-++--");
        press("cmdOpenDoc"), press("cmdFileLocation");
        QFile::remove(file);
        answers.expect("FILE NOT FOUND");
        press("cmdOpenDoc");
        EXPECT_TRUE(answers.texts.back().contains("Account Documents tools"));
        EXPECT_EQ(desktop.asked, QStringList({"open " + file, "show " + file}));

        box->doc_controls_on_off(true);
        answers.expect("Select File", Button::Cancel);
        answers.expect("REMOVE SUPPORTING DOCUMENT FILE?", Button::No);
        press("cmdDocFile");
        EXPECT_EQ(box->edtDocNotes->toPlainText(), "Signed");
        answers.expect("CONFIRM REMOVING DOCUMENT", Button::Yes);
        press("cmdClear");
        EXPECT_EQ(text("txtDocFile") + box->edtDocNotes->toPlainText(), "");
        EXPECT_EQ(enabled(), "+----");
        choose(Button::Cancel);  // nothing to ask about
    });
}

TEST_F(Document, PathAndNotesHaveTheirLimits) {
    in(screen, [&] {
        choose("/" + QString(119, 'a'));
        EXPECT_EQ(text("txtDocFile").size(), 120);

        box->edtDocNotes->setEntry(QString(254, 'd'));  // as an import may have stored it
        type("e");
        answers.expect("INVALID ENTRY!");
        press("cmdDocFile");
        key(Qt::Key_Backspace);

        answers.expect("Select File", "/" + QString(120, 'a'));
        answers.expect("FILENAME AND PATH TOO LONG");
        press("cmdDocFile");
        EXPECT_EQ(text("txtDocFile"), "");
    });
}

}  // namespace
