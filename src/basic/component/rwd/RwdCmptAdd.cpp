/*
 * Lays out small icons in a grid and gives each a touch area of its own. resetIconList appends the
 * records in order and then, if there is room, the add slot through insertAdd; both go through
 * append, which takes the next place from the number of icons so far.
 */
#include "basic/component/rwd/RwdCmptAdd.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "component/Placing.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr int sizeType = IconBase::SIZE_TYPE4;

const UiBaseConfig::IconSize& cell() { return UiBaseConfig::iconSize(sizeType); }
// The far edge of that many icons with a gap on both sides, and also where the next one begins:
// for width 60 and gap 10, 0 gives 10 and 2 gives 150.
double extentOf(int icons) { return icons * (cell().width + cell().dis) + cell().dis; }

} // namespace

void RwdCmptAdd::resetIconList(const rt::Value& records, const Add& add, int slots, double lackAlpha)
{
    show();
    icons_.clear();
    for (const rt::Value record : records.items()) {
        // Reads callBackFun at the tap, so one set after the list still counts, and calls a copy,
        // so the callback may replace the member.
        const auto tell = [this, record] { rt::Handler{callBackFun}(record); };
        ObjIcon& icon = append(record, rt::textOf("icon", icons_.size()), rt::handler(this, tell));
        if (lackAlpha < 1 && !GRwdCost::isEnough(record)) icon.setAlpha(lackAlpha);
    }
    // Three records get the add slot with 4 slots, but not with 3 or the default 0.
    if (records.size() < slots) insertAdd({}, add);
}

void RwdCmptAdd::insertAdd(const rt::Value& choice, const Add& add)
{
    ObjIcon& slot = append(choice, "addIcon", add);
    if (choice.isNothing()) slot.setPlusSign();
}

// Takes the last icon for the add slot, so one must have been inserted before.
void RwdCmptAdd::resetAddIcon(const std::string& picture) { icons_.back()->setIconImg(picture); }

ObjIcon& RwdCmptAdd::append(const rt::Value& record, const rt::Key& key, const Add& tapped)
{
    const int place = int(icons_.size());
    const auto& icon = icons_.emplace_back(ObjIcon::borrow());
    icon->resetObjIcon(record, sizeType);
    icon->moveTo(extentOf(place % cell().col), extentOf(place / cell().col));
    addChild(icon.ref());
    const auto onTouch = [tapped](const rt::Key&, const rt::Key& type) {
        if (type == TouchType::CLICK) Add{tapped}();
    };
    TouchObjects::add(icon.ref().get(), NAME, key, boxOf(*icon), rt::handler(this, onTouch));
    return *icon;
}

double RwdCmptAdd::width() const { return extentOf(std::min(int(icons_.size()), cell().col)); }

// Rounds up to whole lines: 7 icons in 5 columns need (7 + 4) / 5 = 2.
double RwdCmptAdd::height() const { return extentOf((int(icons_.size()) + cell().col - 1) / cell().col); }

void RwdCmptAdd::disposeUiFun()
{
    icons_.clear();
    callBackFun = {};
}

} // namespace game
