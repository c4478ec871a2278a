#include "classification/groups/groups.h"

#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "classes/storable_texts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"

namespace classification {

using namespace classes;

namespace {

QByteArray promptField(int set) { return accounts::groupOf(set) + "PROMPT"; }

}  // namespace

GROUPS::GROUPS()
    : EntryDialog("GROUPS", "Groups"),
      profile_(core::profileOf(core::selectedClient().gcFileSelected)) {
    readReadyMadeSets();
    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(look::Gap);
    grid->setVerticalSpacing(look::LineGap);
    for (const auto& [column, text] :
         {std::pair(1, "Group to Assign"), {2, "Group Screen Prompt"}}) {
        auto* heading = new a_label(text);
        heading->setFont(look::bold(heading->font()));
        grid->addWidget(heading, 0, column);
    }
    for (int set = 1; set <= lines_.count; ++set) {
        const tables::Field& field = profile_.layout().field(promptField(set));
        const Line line = lines_[set] = {
            new a_combobox(("cboGC" + QByteArray::number(set)).constData(), {"None"}),
            new a_textbox(("txt" + accounts::groupOf(set) + "Prompt").constData(), field.width)};
        for (const accounts::ReadyMadeSet& offered : offered_)
            line.readyMade->add(offered.caption(), offered.NUM);
        line.readyMade->changed = [this, line] {
            const int row = line.readyMade->currentIndex();
            if (row > 0) line.prompt->setText(offered_[std::size_t(row - 1)].PROMPT);
        };
        line.prompt->setText(profile_.text(field));
        grid->addWidget(new a_label_right_justified(QString("Group Code %1").arg(set)), set, 0);
        grid->addWidget(line.readyMade, set, 1);
        grid->addWidget(line.prompt, set, 2);
    }

    auto* cmdSave = makeButton("cmdSave", "&Save", [this] { tryTo([this] { save(); }); });
    auto* parts = new QVBoxLayout(this);
    parts->addLayout(grid);
    parts->addLayout(dialogButtons({cmdSave}));
}

void GROUPS::readReadyMadeSets() {
    try {
        const std::vector<accounts::ReadyMadeSet> sets = accounts::readyMadeSets();
        for (const accounts::ReadyMadeSet& set : sets)
            for (const accounts::GroupCode& code : accounts::readyMadeCodes(set.NUM))
                codes_[set.NUM].push_back({code.CODE});
        offered_ = sets;
    } catch (const tables::TableError& error) {
        trouble_ = error.detail + "\n" + error.file;
    }
}

void GROUPS::shown() {
    if (trouble_.isEmpty()) return;
    core::asking().tell("PREDEFINED GROUPS NOT FOUND!",
                        "The predefined group codes could not be read:\n\n" + trouble_ +
                            "\n\nYou can still change and save the prompts.");
}

void GROUPS::save() {
    for (const Line& line : lines_)
        if (!canBeStored({line.prompt})) return;
    const QString& stem = core::selectedClient().gcFileSelected;
    const tables::Table COPRO = core::openMember(stem, core::Member::COPRO);
    const accounts::GroupCodes catalogue(stem);
    tables::Unit::run(COPRO, [&](tables::Unit& unit) {
        for (int set = 1; set <= lines_.count; ++set) {
            const auto& [readyMade, prompt] = lines_[set];
            // One that stays as it was is left to whoever has changed it meanwhile.
            if (!tables::sameText(prompt->text(),
                                  profile_.text(profile_.layout().field(promptField(set)))))
                unit.put(COPRO, profile_.number(), COPRO.field(promptField(set)), prompt->text());
            if (readyMade->currentIndex() > 0)
                catalogue.addMissing(unit, set, codes_[readyMade->id()]);
        }
    });
    // Only the prompts: other screens may go by what else a colleague has changed.
    const tables::Record now = core::profileOf(stem);
    for (int set = 1; set <= lines_.count; ++set)
        core::selectedClient().gcGPrompt[set] = now.text(now.layout().field(promptField(set)));
    release();
}

}  // namespace classification
