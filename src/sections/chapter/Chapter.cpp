#include "sections/chapter/Chapter.h"

#include "ani2d/AniManager.h"
#include "ani2d/AniResource.h"
#include "basic/component/button/QmBtnList.h"
#include "basic/component/button/QmBtnPm.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/component/otherclass/AniMovie.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/component/window/GoldWindow.h"
#include "basic/language/Say.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "sections/chapter/ui/ChapterIteam.h"
#include "sections/message/FlyBox.h"
#include "sections/worldmap/GoToMission.h"
#include "utils/Cookie.h"
#include "utils/FrameRate.h"
#include "utils/events/KeptPlace.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"
#include "utils/textures/Textures.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::array numberPictures{"renwu_xuzhang",   "renwu_diyizhang", "renwu_dierzhang",  "renwu_disanzhang",
                                    "renwu_disizhang", "renwu_diwuzhang", "renwu_diliuzhang", "renwu_diqizhang"};
constexpr auto numberInFilm = "12047_2936052183", wordsInFilm = "6223_578021524";
constexpr int filmFrames = 84;
constexpr double sceneShape = 169.0 / 593, rowsInView = 4.7;
constexpr int guidedChapters = 3; // with the prologue

double rowPitch() { return Ui::leftGap0() + Ui::verSpace2(); }
double prizeHeight() { return Ui::getIconHeight(IconBase::SIZE_TYPE4); }

int completeRows(const OneChapter& chapter)
{
    int complete = 0;
    for (const rt::Value row : chapter.missList().items())
        complete += OneMissKeys(row).isComplete();
    return complete;
}

int firstOpenRow(const OneChapter& chapter)
{
    const rt::Value rows = chapter.missList();
    for (int i = 0; i < rows.size(); ++i)
        if (!OneMissKeys(rows[i]).isComplete()) return i;
    return -1;
}

// --- The pictures of the film. A chapter beyond the tables without pictures of its own has those of the last in them.

constexpr int lastPictured = numberPictures.size() - 1;

std::string numberPictureOf(int index)
{
    const std::string own = rt::textOf("renwu_zhang", index);
    return index > lastPictured && Textures::hasTexture(own) ? own : numberPictures[std::min(index, lastPictured)];
}

std::string wordsPictureOf(int index)
{
    const std::string plain = rt::textOf("renwu_zi", std::min(index, lastPictured));
    if (index <= lastPictured && UChapter::instance().isList()) return plain;
    for (const std::string& newer : {rt::textOf("renwu_zi", index, "_new"), plain + "_new"})
        if (Textures::hasTexture(newer)) return newer;
    return plain;
}

// A dozen heads may stand around the city.
void pointAt(const rt::Key& missId)
{
    TouchGuideManager::startGuideArr(rt::array({rt::record({{"actMode", "worldMap"},
                                                            {"module", "CirIconBase"},
                                                            {"key", rt::textOf("GenCIconBtn_", missId)},
                                                            {"text", "guide_speaker"}})}));
}

// Its button is asleep then, and leaves the tap to the row.
void explainRow(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    const OneMissKeys row(cell.itemDt());
    if (type == TouchType::CLICK && !row.isComplete() && !UMission::instance().isMissStart(row.curMiss()))
        FlyBox::addFlyMsg(say("chapter_later"), Chapter::NAME);
}

struct RowCell
{
    explicit RowCell(rt::Sprite& cell) { cell.addChild(row); }
    rt::Ref<ChapterIteam> row = rt::make<ChapterIteam>();
};

} // namespace

// --- For others

std::string Chapter::getShowStr()
{
    const OneChapter chapter = OneChapter::now();
    if (!chapter || UChapter::instance().isChapterCom()) return "";
    return say("chapter_show", rt::record({{"zhang", chapter.title()},
                                           {"name", chapter.name()},
                                           {"cur", completeRows(chapter)},
                                           {"max", chapter.missList().size()}}));
}

rt::Key Chapter::nextMission()
{
    if (UChapter::instance().isChapterCom()) return {};
    for (const rt::Value row : OneChapter::now().missList().items())
        for (const rt::Key& id : OneMissKeys(row).openMissions())
            if (UMission::instance().isMissStart(id)) return id;
    return {};
}

bool Chapter::showChapterRed()
{
    const auto& missions = ConMissionBase::instance();
    const rt::Key next = nextMission();
    return next && missions.getMissCityKey(next) == missions.getGuideMissCityKey();
}

bool Chapter::isDue()
{
    const OneChapter chapter = OneChapter::now();
    return !std::exchange(wasLeft_, false) && chapter && chapter.canPrize() && !chapter.gotPrize();
}

// --- Life

void Chapter::showFun()
{
    ModWinBase::showFun();
    refreshUi();
}

void Chapter::initEvtFun()
{
    ModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &Chapter::onData));
}

bool Chapter::dormant(const rt::Key&) { return mark_.put(sectionSwitch()); }

void Chapter::doSecAutoStart()
{
    if (!mark_.isOn(sectionSwitch())) refreshUi();
}

void Chapter::stop(bool)
{
    wasLeft_ = chapter_ && chapter_.canPrize() && !chapter_.gotPrize();
    mark_.clear();
    showMissAni_ = false;
    release();
}

void Chapter::onData(const DataChange& change)
{
    if (!changesMainBlock(change)) return;
    // Not at each news of a mission, which would take the list back to its start.
    if (!change.value.has("chapter") && completeRows(chapter_) == complete_) return;
    const int before = chapter_.index();
    refreshUi();
    showMissAni_ |= chapter_.index() != before;
    if (Sections::nearActSection().get() == this) initComplete(); // no window of rewards comes between
}

// --- What it shows

void Chapter::refreshUi()
{
    giveBackAll("def");
    chapter_ = OneChapter::now();
    complete_ = completeRows(chapter_);
    const auto window = keep(rt::make<rt::Sprite>());
    const double width = Ui::rightSideModStageW() - 4 * Ui::verSpace1();
    const double belowList = 2 * Ui::verSpace2() + prizeHeight() + Ui::px(65) + Ui::ButtonB_H() + Ui::verSpace5();
    const double room = Ui::stageH() - 2 * (Ui::verSpace2() + Ui::verSpace1());
    const double rows = std::min(rowsInView, double(chapter_.missList().size()));
    const double listTop = addScene(*window, width, addBanner(*window, width), room - belowList - rows * rowPitch());
    const double allRows = chapter_.missList().size() + 0.25; // with room for the list's margins
    const bool hasRoomForAll = listTop + allRows * rowPitch() + belowList <= room;
    const double inView = hasRoomForAll ? std::max(allRows, rowsInView) : rowsInView;
    const double height = std::min(room, listTop + inView * rowPitch() + belowList);
    addPrize(*window, width, addList(*window, {0, listTop, width, height - listTop - belowList}));

    const auto frame = rt::make<GoldWindow>(width, height);
    window->insertChild(frame, 0);
    TouchObjects::add(frame.get(), NAME, "frame", {0, 0, width, height});
    window->moveTo((Ui::stageW() - width) / 2, (Ui::stageH() - height) / 2);
    bottomSprite()->addChild(window);
}

double Chapter::addBanner(rt::Sprite& window, double width)
{
    const rt::Rect banner{0, 0, width, Ui::px(84)}, base{Ui::leftGap2(), Ui::px(16), Ui::px(150), Ui::px(52)};
    window.addChild(makeImage("renwu_top", NAME, banner));
    window.addChild(makeImage("renwu_di_zhangjie", NAME, base));
    const auto title = makeText(QmTFStyle::Task_Section_TF, chapter_.title());
    shrinkTo(*title, base.width - Ui::leftGap3());
    centreIn(*title, base);
    window.addChild(title);
    const auto name = makeText(QmTFStyle::Task_Section_TF, chapter_.name(), 1);
    centreIn(*name, banner);
    window.addChild(name);

    const rt::Rect corner{width - Ui::leftGap2() - base.height, base.y, base.height, base.height};
    const auto cross = makeImage("tck_close", NAME, corner);
    window.addChild(cross);
    onTap(*cross, NAME, "topClose", corner, [] { close(); });
    return banner.height;
}

// On a low stage its sky is cut, or the list would end between two rows and hide that there are more.
double Chapter::addScene(rt::Sprite& window, double width, double top, double lowest)
{
    const double whole = width * sceneShape, line = Ui::px(8);
    const rt::Rect box{0, top, width, std::clamp(lowest - line - top, whole / 2, whole)};
    const auto scene = keep(AniMovie::borrow());
    scene->resetAniMovie(AniResource::hasAniKey(chapter_.aniKey()) ? chapter_.aniKey() : rt::Key("renwu_zj7"));
    setScale(*scene, (width - Ui::px(3)) / scene->realWidth());
    scene->moveTo(Ui::px(1.5), box.bottom() - whole);
    const auto area = rt::make<rt::Sprite>();
    area->addChild(scene);
    area->setClipRect(box);
    window.addChild(area);

    const auto progress =
        makeText(QmTFStyle::Task_Section_TF,
                 say("Task_sesion_starting",
                     rt::record({{"num1", completeRows(chapter_)}, {"num2", chapter_.missList().size()}})),
                 3);
    const double bottom = box.bottom(), baseHeight = Ui::px(48);
    const auto base = makeImage("renwu_di_3", NAME, {width, bottom - baseHeight, 3 * Ui::leftGap0(), baseHeight});
    base->setScaleX(-base->scaleX()); // it fades towards the middle
    centreIn(*progress,
             {width - Ui::leftGap3() - progress->width(), bottom - baseHeight, progress->width(), baseHeight});
    window.addChild(base);
    window.addChild(progress);
    for (const double y : {top, bottom})
        window.addChild(makeImage("renwu_fenggexian0", NAME, {0, y - line / 2, width, line}));
    return bottom + line;
}

double Chapter::addList(rt::Sprite& window, const rt::Rect& box)
{
    const ListLayout layout{.view = {box.width, box.height},
                            .cell = {box.width - 2 * Ui::verSpace3(), ChapterIteam::rowHeight()},
                            .gap = {0, rowPitch() - ChapterIteam::rowHeight()},
                            .margin = {Ui::verSpace3(), Ui::verSpace1()}};
    const auto list = keep(ScrollItemList::borrow(layout, chapter_.missList(), rt::handler(this, &Chapter::fillRow),
                                                  rt::handler(&explainRow)));
    list->setDragEnable(true);
    list->setStopEvt(false);
    list->setLockDirection(false);
    list->moveTo(box.x, box.y);
    if (const int open = firstOpenRow(chapter_); open >= int(rowsInView))
        list->setItemY((rowsInView - 1 - open) * rowPitch() - Ui::verSpace1());
    window.addChild(list);

    const double bottom = box.y + box.height, fade = Ui::verSpace2();
    window.addChild(makeImage("renwu_di_5", NAME, {Ui::verSpace3(), bottom - fade, layout.cell.x, fade}));
    return bottom;
}

void Chapter::fillRow(KivChildItem& cell)
{
    cell.extraUiObj<RowCell>().row->setData(OneMissKeys(cell.itemDt()), cell.itemWidth(),
                                            rt::handler(this, &Chapter::goTo));
}

void Chapter::addPrize(rt::Sprite& window, double width, double top)
{
    const auto heading = keep(SplitComponent::borrow(SplitStyle::TITLE4_STYLE));
    heading->setText(say("Task_sesion_rwd"));
    centreIn(*heading, {0, top, width, 2 * Ui::verSpace2()});
    window.addChild(heading);

    const auto rewards = keep(RwdCmpt::borrow());
    rewards->resetRwdCmpt(RwdCmpt::LINE);
    rewards->resetItemsById(chapter_.rwdId());
    rewards->moveTo((width - rewards->width()) / 2, top + 2 * Ui::verSpace2() + Ui::verSpace1());
    window.addChild(rewards);

    const auto [text, tag] = !chapter_.canPrize()  ? std::pair("btn_sure", "sure")
                             : chapter_.gotPrize() ? std::pair("mail_rwdGetComplete", "gotprize")
                                                   : std::pair("mail_btnRwdGet", "prize");
    const auto buttons = keep(QmBtnList::borrow());
    buttons->resetQmBtnList(
        QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say(text), tag, rt::textOf(NAME, "_", tag))),
        rt::handler(this, &Chapter::onButton));
    buttons->moveTo((width - buttons->width()) / 2, rewards->y() + prizeHeight() + Ui::px(65));
    window.addChild(buttons);
}

// --- What the player does

void Chapter::onButton(ButtonBase& button)
{
    if (button.label() != "prize") return close();
    DoChapterMiss::getPrize(chapter_.index());
}

void Chapter::goTo(const rt::Key& missId)
{
    const auto city = Mission::ofId(missId)->city();
    const rt::Key cityKey = city ? city->cityKey() : rt::Key();
    const bool isOnTheMap = cityKey && cityKey.text() != ConMissionBase::instance().getGuideMissCityKey();
    const bool isToBeShown = isOnTheMap && chapter_.index() < guidedChapters && !TouchGuideManager::isGuide;
    close();
    goToMission(missId, cityKey, NAME);
    if (isToBeShown) pointAt(missId);
}

void Chapter::close() { Sections::backSection(true); }

// --- The film

void Chapter::initComplete()
{
    if (film_) return;
    showMissAni_ |= chapter_ && chapter_.index() == 0 && !Cookie::getUsrPathVal("chapter", "hasOpen").truthy();
    Cookie::setUsrPathVal(1, "chapter", "hasOpen");
    if (std::exchange(showMissAni_, false) && chapter_) playOpening();
}

void Chapter::playOpening()
{
    AniParam pictures;
    pictures.texture[numberInFilm] = Textures::getTexture(NAME, numberPictureOf(chapter_.index()));
    pictures.texture[wordsInFilm] = Textures::getTexture(NAME, wordsPictureOf(chapter_.index()));
    film_ = rt::make<rt::Sprite>();
    for (const char* key : {"renwu_zjkq_bg", "renwu_zjkq_zi"}) {
        const auto ani = opening_.emplace_back(AniManager::playAni(key, pictures, false));
        setScale(*ani, Ui::stageH() / ani->realHeight());
        ani->setX((Ui::stageW() - ani->realWidth()) / 2);
        film_->addChild(ani);
    }
    topSprite()->addChild(film_);
    TouchObjects::add(film_.get(), NAME, "opening", {0, 0, Ui::stageW(), Ui::stageH()});
    SoundManager::instance().PlaySound("sou_guochang");
    FrameRate::instance().setFrameRate(NAME, true, FrameRate::PLAY_FADE_MOVIE_FRAME_RATE);
    DelayCall::addFrameEvtFun(NAME, rt::handler(this, &Chapter::endOpening), 1, filmFrames);
}

void Chapter::endOpening()
{
    std::ranges::for_each(std::exchange(opening_, {}), &AniManager::disposeAni);
    FrameRate::instance().setFrameRate(NAME, false);
    std::exchange(film_, nullptr)->removeFromParent();
    KeptPlace::screenClosed(); // who taps the title means no row beneath
}

} // namespace game
