#include "sections/biography/ui/BioCard.h"

#include "basic/component/general/GenIcon.h"
#include "basic/component/icon/IconBase.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/component/window/Title.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/general/GeneralScreens.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

Sheet& renew(rt::Ref<Sheet>& sheet, rt::Sprite& card, const rt::Key& back, double width, double height)
{
    card.removeAll();
    sheet = rt::make<Sheet>(width);
    sheet->end = height;
    sheet->back(back, {0, 0, width, height});
    card.addChild(sheet);
    return *sheet;
}

void addSeal(Sheet& sheet, const char* picture, const rt::Point& middle, double side)
{
    sheet.add(makeImage(picture, BioCard::NAME, {middle.x - side / 2, middle.y - side / 2, side, side}));
}

} // namespace

double BioCard::getCardWidth() { return Ui::bottomBarWid() - 2 * Ui::leftGap4(); }

void BioCard::resetBioCard(const Biography& biography, double width, double height)
{
    Sheet& sheet = renew(sheet_, *this, biography.bioBkTextureKey(), width, height);
    const int won = biography.getCompBatNum(), all = biography.getRelatedBatNum();
    const auto name = sheet.label(biography.name(), 0.38 * width, 0.12 * height, 0, QmTFStyle::LieZhuan_TF);
    name->setFontSize(Ui::fontSize4());
    sheet.label(textOrEmpty(biography.bioCfg()["motto"]), name->x(), 0.44 * height, 0, QmTFStyle::LieZhuanWord_TF);
    sheet.label(say("bioCard_progress", rt::record({{"won", won}, {"all", all}})), name->x(), 0.7 * height, 0,
                QmTFStyle::LieZhuanWord_TF);
    const rt::Point corner{0.89 * width, 0.68 * height};
    if (biography.locked()) {
        sheet.add(makeImage("@color@0x80201410", NAME, {0, 0, width, height}));
        addSeal(sheet, "lz_sealed", corner, 0.5 * height);
    } else if (all > 0 && won == all) {
        addSeal(sheet, "lz_whole", corner, 0.5 * height);
    }
}

void BioBatCard::resetBioCard(BiographyBattle& battle, double width, double height)
{
    Sheet& sheet = renew(sheet_, *this, "liezhuang_warbk", width, height);
    const auto title = sheet.add(Title::borrow());
    title->resetTitle(Title::WINGED, battle.name());
    title->moveTo((width - title->width()) / 2, 0.2 * height);
    drawGenerals(battle.fixedGenVec(), height);
    if (battle.isComplete()) addSeal(sheet, "liezhuan_jipo", {0.85 * width, 0.48 * height}, 0.55 * height);
    if (!battle.isKingFtComplete()) return;
    const double side = 1.3 * title->height();
    addSeal(sheet, "lz_junzhu",
            {title->x() + title->width() - Ui::verSpace2() - side / 2, title->y() + title->height() / 2}, side);
}

void BioBatCard::drawGenerals(const std::vector<rt::Ref<General>>& generals, double height)
{
    const double foot = 0.5 * height + Ui::getIconHeight(IconBase::SIZE_TYPE3);
    double x = Ui::leftGap1();
    for (const auto& general : generals) {
        const bool isChief = general == generals.front();
        const auto icon = sheet_->add(GenIcon::borrow());
        icon->resetGenIcon(general, isChief ? IconBase::SIZE_TYPE6 : IconBase::SIZE_TYPE3);
        icon->moveTo(x, foot - icon->height());
        x += icon->width() + Ui::verSpace0();
        if (!isChief)
            onTap(*icon, NAME, "icon_" + general->id().text(),
                  [general] { Sections::show(GenDetail::NAME, NAME, GenDetail::createParam(general)); });
    }
}

} // namespace game
