#include "basic/component/general/GenMinorIcon.h"

#include "basic/component/general/GenIcon.h"
#include "basic/component/icon/ObjIcon.h"
#include "basic/language/Say.h"
#include "component/Placing.h"

namespace game {

namespace {

constexpr std::array emptyEquipment{"equ_slot_weapon", "equ_slot_bow", "equ_slot_armour", "equ_slot_horse",
                                    "equ_slot_jewel"};
constexpr std::array postNames{"Business_Appoint", "Agriculture_Appoint", "Medic_Appoint", "Star_Appoint",
                               "Adviser_Appoint"};

} // namespace

std::string GenMinorIcon::equipTextName(int extType)
{
    return emptyEquipment[std::size_t(extType) < emptyEquipment.size() ? std::size_t(extType) : 0];
}

void GenMinorIcon::init(std::string_view kind, double side, const rt::Key& cellKey)
{
    const auto& cells = GenEquList::TOTAL_EQU_CELL_LIST; // in the order of the kinds; the last holds a weapon again
    side_ = side;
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
    setScale(*holder, side_ / icon->width());
    removeAll();
    addChild(holder);
}

void GenMinorIcon::sclear()
{
    if (icon_) std::exchange(icon_, nullptr)->clear();
    Sprite::sclear();
}

} // namespace game
