#include "sections/worldmap/slg/ui/CityLabels.h"

#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "component/Placing.h"
#include "runtime/display/Quad.h"
#include "sections/worldmap/slg/MapTextures.h"

namespace game {

using Ui = UiBaseConfig;

// --- Labels

void CityLabel::refreshCity(const City& city)
{
    removeAll();
    genNum_ = city.getGenNum();
    if (city.isHide()) return;

    const double high = Ui::px(42), gap = Ui::px(8);
    const auto row = rt::make<rt::Sprite>();
    double wide = gap * 1.5;
    const auto append = [&](const rt::Ref<rt::Node2D>& part) {
        part->moveTo(wide, (high - part->height()) / 2);
        wide += part->width() + gap;
        row->addChild(part);
    };
    const auto words = [](const std::string& text, int variant, double size) {
        const auto field = makeText(QmTFStyle::Mission_TF, text, variant);
        field->setFontSize(size);
        return field;
    };

    if (const auto color = FlagTextureManager::colorOf(city)) append(rt::make<rt::Quad>(gap, high * 0.6, color));
    append(words(city.name(), 0, Ui::fontSize1()));
    if (city.type() == rules::CITY_ORDINARY)
        append(words(say("map_level", rt::record({{"lv", city.lv() + 1}})), 0, Ui::fontSize0()));
    if (city.isDropOutCity())
        append(words(rt::textOf(std::lround(city.dropOut().getRemainScale() * 100), "%"), 3, Ui::fontSize0()));
    if (genNum_) {
        append(makeImage("map_generals", NAME, {0, 0, high * 0.62, high * 0.62}));
        wide -= gap * 0.7;
        append(words(rt::textOf(genNum_), 3, Ui::fontSize0()));
    }

    row->insertChild(makeImage("map_plate", NAME, {0, 0, wide + gap / 2, high}), 0);
    row->moveTo(std::round(-wide / 2), Ui::verSpace2());
    addChild(row);
}

void CityLabel::refreshNum(const City& city)
{
    if (city.getGenNum() != genNum_) refreshCity(city);
}

// --- Tags

rt::Borrowed<MissTag> MissionTagManager::headOf(Mission& mission, const std::string& extKey)
{
    auto head = MissTag::borrow();
    head->extKey = extKey;
    head->resetCirIconBtn(mission.general(), CirIconBase::SIZE_TYPE1);
    if (!mission.general()) head->setIconImg(mission.genIconUrl());
    head->label = mission.id().text();
    return head;
}

rt::Borrowed<MissTag> MissionTagManager::getShowObj(const rt::Ref<Mission>& mission, rt::Borrowed<MissTag> present)
{
    if (!mission) return {};
    if (present && present->label == mission->id().text()) return present;
    auto tag = headOf(*mission);
    tag->removeTouch(); // so a tap on the head counts as one on the city
    return tag;
}

} // namespace game
