/*
 * Shows one icon at a time, scaled to the side of the slot: a general, a piece of equipment, or an
 * empty icon with a picture or a plus sign. Init sets the side and the empty picture and has to
 * come first. The refreshes prepare an icon and pass it to showIcon, which clears the one before.
 */
#include "basic/component/general/GenMinorIcon.h"

#include "basic/component/general/GenIcon.h"
#include "basic/component/icon/ObjIcon.h"
#include "basic/language/Say.h"
#include "component/Placing.h"

namespace game {

namespace {

// By the kind of equipment, and within it by its type.
constexpr const char* emptyEquipment[][5]{
    {"equ_slot_glaive", "equ_slot_spear", "equ_slot_sword", "equ_slot_halberd", "equ_slot_fan"},
    {"equ_slot_bow", "equ_slot_crossbow"},
    {"equ_slot_armour", "equ_slot_robe"},
    {"equ_slot_horse"},
    {"equ_slot_jewel", "equ_slot_book"},
    {"equ_slot_sword"}};
// The post is the index, so the order matters: 2 gives "Medic_Appoint".
constexpr std::array postNames{"Business_Appoint", "Agriculture_Appoint", "Medic_Appoint", "Star_Appoint",
                               "Adviser_Appoint"};

} // namespace

std::string GenMinorIcon::equipTextName(int extType, int equType)
{
    // The casts turn a negative number into a huge one, so it falls back like one that is too
    // large. Kind 1 with type 3 gives "equ_slot_bow", and kind -1 with type 2 gives
    // "equ_slot_sword".
    const auto& kind = emptyEquipment[std::size_t(extType) < std::size(emptyEquipment) ? extType : 0];
    const char* own = std::size_t(equType) < std::size(kind) ? kind[equType] : nullptr;
    return own ? own : kind[0];
}

void GenMinorIcon::init(std::string_view kind, double side, const rt::Key& cellKey)
{
    const auto& cells = GenEquList::TOTAL_EQU_CELL_LIST; // in the order of the kinds
    side_ = side;
    // The position of the key is the kind, so that list and the picture table must keep the same
    // order.
    emptyPicture_ = kind == EQU ? equipTextName(int(std::ranges::find(cells, cellKey) - std::begin(cells))) : "";
    refreshIconName("");
}

void GenMinorIcon::refreshCityGeneralNew(const rt::Ref<General>& general)
{
    const auto icon = GenIcon::getObject();
    icon->resetGenIcon(general, IconBase::SIZE_TYPE1);
    icon->setName();
    showIcon(icon);
}

// A post outside the table throws at the lookup.
void GenMinorIcon::refreshCityUnGeneralNew(int post) { refreshIconName(say(postNames.at(std::size_t(post)))); }

void GenMinorIcon::refreshEquProp(const rt::Ref<Prop>& prop)
{
    if (!prop) return refreshIconName("");
    const auto icon = PropIcon::getObject();
    icon->resetPropIcon(prop, IconBase::SIZE_TYPE1);
    showIcon(icon);
}

void GenMinorIcon::refreshIconName(const std::string& name)
{
    const auto icon = ObjIcon::getObject();
    icon->resetObjIcon({}, IconBase::SIZE_TYPE1);
    emptyPicture_.empty() ? icon->setPlusSign() : icon->setIconImg(emptyPicture_);
    if (!name.empty()) icon->setName(name);
    showIcon(icon);
}

void GenMinorIcon::showIcon(const rt::Ref<IconBase>& icon)
{
    if (icon_) icon_->clear();
    icon_ = icon;
    const auto holder = rt::make<rt::Sprite>(); // an icon itself takes no scale
    holder->addChild(icon);
    // An icon 120 wide in a slot of 60 is scaled by 0.5. Before init the side is 0 and nothing
    // would be seen.
    setScale(*holder, side_ / icon->width());
    removeAll();
    addChild(holder);
}

void GenMinorIcon::sclear()
{
    // The field is emptied along with the clearing, so a second call does not clear the same icon
    // again.
    if (icon_) std::exchange(icon_, nullptr)->clear();
    Sprite::sclear();
}

} // namespace game
