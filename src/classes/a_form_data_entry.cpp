#include "classes/a_form_data_entry.h"

namespace classes {

void a_form_data_entry::fields_on_off() {
    const auto switchFields = [this](const QWidget& place) {
        for (QWidget* child : place.findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly)) {
            const auto* input = dynamic_cast<const Input*>(child);
            if (input && input->turn_on_off) child->setEnabled(de_status != Status::DEFAULT);
        }
    };
    switchFields(*this);
    for (const a_pageframe* pages :
         findChildren<a_pageframe*>(QString(), Qt::FindDirectChildrenOnly))
        for (int page = 1; page <= pages->count(); ++page)
            switchFields(*pages->page(page));
}

}  // namespace classes
