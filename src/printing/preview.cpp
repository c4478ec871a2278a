#include "printing/preview.h"

#include <QShortcut>
#include <QVBoxLayout>

#include "classes/controls.h"
#include "classes/own_window.h"
#include "classes/toolbars.h"
#include "printing/page_view.h"

namespace printing {

using namespace classes;

namespace {

class PreviewToolbar : public a_toolbar {
   public:
    PreviewToolbar(Preview& preview, PageView& view, bool canPrint)
        : a_toolbar("a_toolbar_preview", "Print Preview"),
          view_(view),
          last_(preview.job.pages.count() - 1) {
        if (canPrint) {
            const auto print = [&preview] { printers().print(preview.job, true); };
            add({"cmdPrint", "ae_print", "Print", "Print (Ctrl+P)"}, print);
            new QShortcut(QKeySequence::Print, &preview, print);
            addSeparator();
        }
        addPaging();
        addSeparator();
        addZoom();
        addSeparator();
        add({"cmdClose", "ae_quit", "Close", "Close (Esc)"}, [&preview] { preview.reject(); });
        // Pages and sizes follow each other as quickly as one clicks.
        for (const char* step : {"cmdPrior", "cmdNext", "cmdZoomOut", "cmdZoomIn"})
            allowRepeats(*findChild<a_toolbar_button*>(step));
        connect(&view, &PageView::changed, this, [this] { follow(); });
        follow();
    }
    // A box that goes with the cursor in it says that it was left, when nobody is there to hear it.
    ~PreviewToolbar() override { spnPage->blockSignals(true); }

   private:
    void addPaging() {
        back_ = {add({"cmdFirst", "pv_first", "First", "First page (Home)"},
                     [this] { view_.showPage(0); }),
                 add({"cmdPrior", "ae_prior", "Prior", "Prior page (Ctrl+Page Up)"},
                     [this] { view_.showPage(view_.page() - 1); })};
        spnPage = new a_spinner("spnPage", 1, last_ + 1);
        spnPage->setButtonSymbols(QSpinBox::NoButtons);
        spnPage->setAlignment(Qt::AlignCenter);
        spnPage->setMinimumWidth(fontMetrics().horizontalAdvance("000000"));
        spnPage->changed = [this] { view_.showPage(spnPage->value() - 1); };
        connect(spnPage, &QSpinBox::editingFinished, &view_, [this] {
            if (spnPage->hasFocus()) view_.setFocus();  // after Enter
        });
        addWidget(new a_label_right_justified("  Pa&ge ", spnPage));
        addWidget(spnPage);
        addWidget(new a_label(QString(" of %1  ").arg(last_ + 1), "lblPages"));
        on_ = {add({"cmdNext", "ae_next", "Next", "Next page (Ctrl+Page Down)"},
                   [this] { view_.showPage(view_.page() + 1); }),
               add({"cmdLast", "pv_last", "Last", "Last page (End)"},
                   [this] { view_.showPage(last_); })};
    }

    void addZoom() {
        add({"cmdZoomOut", "pv_zoom_out", "Smaller", "Zoom out (-)"}, [this] { view_.zoomOut(); });
        cboZoom = new a_combobox("cboZoom");
        cboZoom->add("Automatic", PageView::Automatic);
        cboZoom->add("Page Width", PageView::PageWidth);
        cboZoom->add("Whole Page", PageView::WholePage);
        for (const int percent : PageView::Steps)
            cboZoom->add(QString("%1%").arg(percent), percent);
        cboZoom->changed = [this] { view_.setZoom(cboZoom->id()); };
        connect(cboZoom, &QComboBox::activated, &view_, qOverload<>(&QWidget::setFocus));
        addWidget(new a_label_right_justified("  &Zoom ", cboZoom));
        addWidget(cboZoom);
        add({"cmdZoomIn", "pv_zoom_in", "Larger", "Zoom in (+)"}, [this] { view_.zoomIn(); });
    }

    void follow() {
        spnPage->setValue(view_.page() + 1);
        cboZoom->setId(view_.zoom());
        for (QWidget* button : back_)
            button->setEnabled(view_.page() > 0);
        for (QWidget* button : on_)
            button->setEnabled(view_.page() < last_);
    }

    PageView& view_;
    const int last_;
    a_spinner* spnPage;
    a_combobox* cboZoom;
    std::array<QWidget*, 2> back_, on_;
};

}  // namespace

Preview::Preview(const PrintJob& job, bool canPrint)
    : QDialog(windowInFront(), Qt::Window | Qt::WindowTitleHint | Qt::WindowSystemMenuHint |
                                   Qt::WindowMaximizeButtonHint | Qt::WindowCloseButtonHint),
      job(job),
      view_(new PageView(job.pages)) {
    setObjectName("preview");
    setWindowTitle(job.title);
    DockIt(new PreviewToolbar(*this, *view_, canPrint));
    view_->setFocus();
}

// The toolbar stands above the pages, and the window fills the screen.
void Preview::DockIt(QWidget* toolbar) {
    auto* parts = new QVBoxLayout(this);
    parts->setContentsMargins({});
    parts->setSpacing(0);
    parts->addWidget(toolbar);
    parts->addWidget(view_);
    resize(parentWidget()->size() * 0.9);
    setWindowState(Qt::WindowMaximized);
}

void Preview::run() { waitFor(*this); }

}  // namespace printing
