#include "sections/genStar/GenStarView.h"

#include "basic/usrdtsystem/GModuleOpen.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/genStar/GenStarServices.h"
#include "sections/message/Sheet.h"
#include "utils/events/TouchObjects.h"

namespace game {

using rt::Key;

namespace {

using Ui = UiBaseConfig;

struct Entry
{
    const char *ani, *touchKey, *screen;
};
constexpr Entry entries[] = {{"jiangxin_dianhua", "dianliangAni", "GenStarDianLiangBox"},
                             {"jiangxin_shengji", "levelUpAni", "GenStarLevelUpBox"},
                             {"jiangxin_pigu", "clearFMAni", "GenStarClearFMBox"}};

// Sizes in the pixels of the animations
constexpr rt::Point entrySize{220, 250}, starSize{120, 120}, portraitSize{240, 320}, introSize{380, 240};
constexpr int mostPortraits = 3;
constexpr std::string_view atTheLeft[] = {"g1280", "g1224", "g1115", "g1352",
                                          "g1134"}; // whose intro hangs to the right

constexpr auto detail = "detail", intro = "intro";

std::string pictureOf(const Key& genId) { return "jx_gh" + genId.text().substr(1); }

} // namespace

void GenStarView::initUiFun()
{
    ModWinBase::initUiFun();
    const auto sky = keep(rt::make<Backdrop>("jiangxin_bg", whole()));
    bottomSprite()->addChild(sky);
    TouchObjects::add(sky.get(), NAME, "sky", whole());
    addEntries();
    addStars();
}

void GenStarView::disposeUiFun()
{
    hideQiXinAniFun();
    ModWinBase::disposeUiFun();
}

rt::Rect GenStarView::whole() const { return {0, 0, modStageW(), Ui::stageH()}; }

void GenStarView::addEntries()
{
    const double width = Ui::px(entrySize.x), height = Ui::px(entrySize.y), gap = (modStageW() - 3 * width) / 4;
    for (double x = gap; const Entry& entry : entries) {
        const rt::Rect place{x, Ui::bottomY1() - Ui::standardGap1() - height, width, height};
        bottomSprite()->addChild(keep(rt::make<Backdrop>(entry.ani, place)));
        onTap(*keep(touchPatch(*bottomSprite(), place)), NAME, entry.touchKey, [&entry] {
            if (GModuleOpen::instance().isModuleOpened(entry.screen, true))
                Sections::actSection(entry.screen, rt::record(), NAME);
        });
        x += width + gap;
    }
}

void GenStarView::addStars()
{
    const auto stars = keep(rt::make<Backdrop>("qixing", whole()));
    bottomSprite()->addChild(stars);
    for (int type = 0; type < rules::starTypes; ++type)
        onTap(*keep(touchPatch(*bottomSprite(), stars->placeOf(rt::textOf("x", type + 1), starSize))), NAME,
              rt::textOf("qixin_star", type), [this, type] { clickQiXinAniFun(type); });
}

// The layer that closes it is there only while it is open: an invisible one would still take touches.
void GenStarView::clickQiXinAniFun(int type)
{
    hideQiXinAniFun();
    onTap(*keep(touchPatch(*bottomSprite(), whole()), detail), NAME, "QiXinClickBack", [this] { hideQiXinAniFun(); });
    AniParam portraits;
    const rt::Value ids = GenStarConfManager::instane().getStarTypeGenIdArr(type);
    for (int place = 0; place < std::min(ids.size(), mostPortraits); ++place)
        portraits.image[rt::textOf("m", place)] = makePortrait(keyOf(ids[place]), place);
    bottomSprite()->addChild(keep(rt::make<Backdrop>(rt::textOf("qixing_x", type + 1), whole(), portraits), detail));
}

rt::Ref<rt::Sprite> GenStarView::makePortrait(const Key& genId, int place)
{
    const auto holder = keep(rt::make<rt::Sprite>(), detail);
    const bool isLit = GenStarDataUtils::instane().isOpenGenStarHasGen(genId);
    const auto portrait =
        makeImage(pictureOf(genId) + (isLit ? "" : "_w"), NAME, {0, 0, portraitSize.x, portraitSize.y});
    holder->addChild(portrait);
    onTap(*portrait, NAME, rt::textOf("jiangxin_iconImage", place),
          [this, &at = *holder, genId] { showIntro(at, genId); });
    return holder;
}

void GenStarView::showIntro(rt::Sprite& holder, const Key& genId)
{
    giveBackAll(intro);
    const double shift = std::ranges::count(atTheLeft, genId.text()) ? 0.1 : 0.6;
    const rt::Rect place{portraitSize.x / 2 - shift * introSize.x, portraitSize.y + 12, introSize.x, introSize.y};
    holder.addChild(keep(makeImage(pictureOf(genId) + "_d", NAME, place), intro));
}

void GenStarView::hideQiXinAniFun()
{
    giveBackAll(intro);
    giveBackAll(detail);
}

} // namespace game
