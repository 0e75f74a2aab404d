/*
 * Fills a two-column list with the attributes of a piece of equipment and, if a treatment is asked
 * for, its points against their limits. Each reset removes the old rows and numbers the new ones
 * from 0; addRow turns that number into a column and a line. Anything that is not equipment leaves
 * the list empty.
 */
#include "basic/component/prop/EquStatusList.h"

#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "component/UiBaseConfig.h"
#include "component/text/KivProperText.h"

namespace game {

namespace {

constexpr int columns = 2;

} // namespace

void EquStatusList::resetEquStatusList(const Prop& prop, const rt::Key& genId, std::optional<rules::Treatment> kind)
{
    show();
    removeAll();
    if (!prop.isEquip()) return;
    int place = 0;
    // The name is cut off the front of the text, which must therefore begin with it.
    for (const auto& line : EquStatus::getStatusVec(prop, prop.lv(), genId))
        addRow(place++, line.name, line.text().substr(line.name.size()));
    if (!kind) return;

    // Moves an odd place on by one so that the treatment begins a new line: 5 becomes 6, 4 stays.
    // This works only for two columns.
    place += place % columns;
    const auto points = prop.equStatus()->getExtSt(*kind);
    const auto limits = rules::treatmentLimits(clientTables(), *kind, prop.propCfg());
    const bool isSettled = kind == rules::JIEFENG && points != rules::Attributes{}; // no other one will open
    for (const auto attribute : rules::allAttributes) {
        if (limits[attribute] <= 0 || (isSettled && points[attribute] <= 0)) continue;
        const std::string name = ConGenStatusBase::instance().getStatusName(rules::attributeKey(attribute));
        addRow(place++, say(rt::textOf("equStatus_", rules::treatmentKey(*kind))) + name,
               rt::textOf(points[attribute], "/", limits[attribute]));
    }
}

void EquStatusList::addRow(int place, const std::string& name, const std::string& value)
{
    const double gap = UiBaseConfig::leftGap1(), width = (UiBaseConfig::introTF_Width() - gap) / columns;
    const auto row = KivProperText::getKivProperText(name, value, QmTFStyle::Proper_TF2);
    row->setWidth(width);
    row->moveTo(place % columns * (width + gap), place / columns * (row->height() + UiBaseConfig::textVerSpace1()));
    addChild(row);
}

} // namespace game
