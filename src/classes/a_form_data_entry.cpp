#include "classes/a_form_data_entry.h"

#include "classes/lists/a_entrygrid.h"

namespace classes {

void a_form_data_entry::fields_on_off() {
    const auto switchFields = [this](const QWidget& place) {
        for (QWidget* child : place.findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly)) {
            const auto* input = dynamic_cast<const Input*>(child);
            if (!input || !input->turn_on_off) continue;
            const bool isOn = de_status != Status::DEFAULT;
            if (auto* grid = qobject_cast<a_entrygrid*>(child))
                grid->setReadOnly(!isOn);  // its rows can still be scrolled
            else
                child->setEnabled(isOn);
        }
    };
    switchFields(*this);
    for (const a_pageframe* pages :
         findChildren<a_pageframe*>(QString(), Qt::FindDirectChildrenOnly))
        for (int page = 1; page <= pages->count(); ++page)
            switchFields(*pages->page(page));
}

}  // namespace classes
