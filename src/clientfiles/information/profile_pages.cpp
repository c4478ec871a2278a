#include "clientfiles/information/profile_pages.h"

#include <QFileInfo>

#include "classes/controls/a_pathbox.h"
#include "classes/controls/document_box.h"
#include "classes/controls/labels.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "clientfiles/book_rows.h"
#include "core/asking.h"
#include "platform/folders.h"

namespace clientfiles {

using namespace classes;
using core::asking;

namespace {

void keepBooks(BookRows& rows, int number) {
    rows.setNumberOfBooks(number);
    for (int n = 2; n <= rows.books.count; ++n) {
        const BookRows::Book& book = rows.books[n];
        if (n > number)
            book.chkRound->setChecked(false);
        else if (book.txtDescription->isEmpty())
            book.txtDescription->setText(book.type().whenEmpty);
    }
}

void chooseReportFolder(a_pathbox& box) {
    const QString now = box.text().trimmed();
    const QString chosen = asking().chooseFolder(
        {.title = "Report Folder",
         .prompt = "Select Report Folder",
         .folder = !now.isEmpty() && QFileInfo(now).isDir() ? now : platform::startOfDataFolder(),
         .typed = true});
    if (!chosen.isEmpty() || asking().agree("REMOVE FOLDER?", "Do you wish to remove this folder?"))
        box.setText(chosen);
}

a_label* columnHeading(const QString& text) {
    auto* heading = new a_label(text);
    heading->setFont(look::bold(heading->font()));
    return heading;
}

}  // namespace

void fillBooksPage(QWidget* page, ProfileEdit& profile) {
    auto* rows = new BookRows(BookRows::usualTypes());
    for (int n = 1; n <= rows->books.count; ++n) {
        const QByteArray BT = "BT" + QByteArray::number(n);
        const BookRows::Book& book = rows->books[n];
        for (const auto& [box, what] : {std::pair<QWidget*, const char*>(book.cboType, "Type"),
                                        {book.txtDescription, "Description"},
                                        {book.chkRound, "Round?"}})
            box->setAccessibleName(QString("Book %1 - %2").arg(n).arg(what));
        profile.edits(BT, book.cboType);
        profile.edits(BT + "D", book.txtDescription);
        profile.edits(BT + "R", book.chkRound);
    }
    auto* spnNO_BOOKS =
        profile.edits("NO_BOOKS", new a_spinner("spnNO_BOOKS", 1, rows->books.count));
    auto* spnDefBook =
        profile.edits("DEFBOOK", new a_spinner("spnDefBook", 1, spnNO_BOOKS->value()));
    rows->setNumberOfBooks(spnNO_BOOKS->value());
    spnNO_BOOKS->changed = [=] {
        keepBooks(*rows, spnNO_BOOKS->value());
        spnDefBook->setLimits(1, spnNO_BOOKS->value());
    };

    auto* fields = new Fields(page);
    fields->add("&Number of Books", spnNO_BOOKS);
    fields->addWide(new a_line);
    fields->addWide(rows);
    fields->addWide(new a_line);
    fields->add("&Default Book", spnDefBook);
}

void fillCaptionsPage(QWidget* page, ProfileEdit& profile, const QByteArray& prefix,
                      const QString& name) {
    constexpr int Count = 10, Longest = 20;
    auto* grid = new QGridLayout(page);
    grid->setHorizontalSpacing(look::Gap);
    grid->setVerticalSpacing(look::LineGap);
    a_label* names = columnHeading("Field Name");
    names->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    grid->addWidget(names, 0, 0);
    grid->addWidget(columnHeading("Screen Prompts"), 0, 1);
    for (int n = 1; n <= Count; ++n) {
        const QByteArray field = prefix + QByteArray::number(n) + "PROMPT";
        auto* box = profile.edits(field, new a_textbox(QByteArray("txt" + field), Longest));
        grid->addWidget(new a_label_right_justified(QString("%1 #%2").arg(name).arg(n), box), n, 0);
        grid->addWidget(box, n, 1);
    }
    grid->setColumnStretch(2, 1);
    grid->setRowStretch(Count + 1, 1);
}

void fillReportsPage(QWidget* page, ProfileEdit& profile) {
    auto* txtR2D_Folder = profile.edits("R2D_FOLDER", new a_pathbox("txtR2D_Folder"));
    txtR2D_Folder->setAccessibleName("Report Folder");
    auto* cmdR2D_Folder = new a_dots_button("cmdR2D_Folder");
    QObject::connect(cmdR2D_Folder, &QPushButton::clicked, page,
                     [=] { chooseReportFolder(*txtR2D_Folder); });
    auto* folder = new QHBoxLayout;
    folder->setSpacing(look::SmallGap);
    folder->addWidget(txtR2D_Folder);
    folder->addWidget(cmdR2D_Folder);
    auto* opgDefSort = new a_optiongroup(
        "opgDefSort", {"Account &Type - Account Number", "Account &Number"}, "Sort reports by");
    opgDefSort->setAccessibleName("Sort reports by");
    // A profile that names no order has the first.
    profile.edits("DEFSORT", opgDefSort, tables::valueOf(1));

    auto* lines = new QVBoxLayout(page);
    lines->setSpacing(look::Gap);
    lines->addWidget(profile.edits(
        "ZEROBAL", new a_checkbox("chkZeroBal", "Do NOT print &ZERO balance accounts?")));
    lines->addWidget(makeHint("(  Working Trial Balance & Adjusted Trial Balance  )"));
    lines->addWidget(new a_line);
    lines->addWidget(profile.edits(
        "RPT2DISK",
        new a_checkbox("chkRpt2Disk",
                       "Select \"Print reports to &disk\" by default when printing reports.")));
    lines->addWidget(new a_label("Save reports printed to disk to this folder:"));
    lines->addLayout(folder);
    lines->addWidget(new a_line);
    lines->addWidget(opgDefSort);
    lines->addStretch(1);
}

void fillDocumentPage(QWidget* page, ProfileEdit& profile) {
    auto* document = new DocumentBox(DocumentBox::Of::Client);
    profile.edits("DOCPATH1", document->txtDocFile);
    profile.edits("DOCNOTES1", document->edtDocNotes);
    document->doc_controls_on_off(true);

    auto* lines = new QVBoxLayout(page);
    lines->addWidget(new a_label("Link a supporting document to this client."));
    lines->addSpacing(look::Gap);
    lines->addWidget(document);
    lines->addStretch();
}

}  // namespace clientfiles
