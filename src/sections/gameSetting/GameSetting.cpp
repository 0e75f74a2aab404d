/*
 * Builds the settings window from two tables, one of rows with several options and one of on/off
 * boxes, and takes the choices back into the cookies. Some choices act as soon as they are tapped,
 * such as the volume or what is sent to the server; the others are read from the controls when
 * store runs. That happens on leaving, on hiding and before a change of language. The window is
 * one shared instance, so what belongs to a single opening is cleared in disposeUiFun. The option
 * for messages follows the user data and not the tap.
 */
#include "sections/gameSetting/GameSetting.h"

#include "basic/ApplicationConfigure.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/language/Say.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "component/scrollArea/ScrollArea.h"
#include "core/Sections.h"
#include "sections/gameSetting/MapSwitches.h"
#include "sections/gameSetting/Switch.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;
constexpr auto NAME = GameSetting::NAME;
constexpr auto msgTips = "sendMsgTipOpt", missionWord = "showMissWord", entryAnimation = "enterGameAniOpen";

Value settings() { return ConBasicPubBase::instance().getBasicPubKeyVal("gameSetting"); }
void tell(const rt::Key& textKey) { FlyBox::addFlyMsg(say(textKey), NAME); }
void openPhoneWindow() { Sections::show("ModifyPhoneNumWin", NAME); }

double volumeAt(int position)
{
    // The built-in levels stand in when the settings have none, so position 2 gives 0.4. A level
    // that is not a finite number becomes silence.
    return rt::finiteOr(settings()["SoundValueArr"].orFalsy(rt::array({0, 0.12, 0.4, 0.8}))[position], 0);
}

void setMissionWord(bool isOn)
{
    Cookie::user().set(missionWord, isOn);
    Cookie::flush();
}

} // namespace

// A row of which one option is chosen. The device's settings keep its position.
struct GameSetting::Scale
{
    // header and labels are keys, the first for a text and the second for an array in the
    // settings. group ties the options together, and key is where the device's cookie keeps the
    // position.
    const char *header, *labels, *group, *key;
    // The position selected when nothing is stored yet.
    int usual;
    void (*chosen)(int position);
};
// The two volumes are heard at once. The text size only sets a mark here, which leads to a hint
// when the player confirms.
const GameSetting::Scale GameSetting::scales[]{
    {.header = "Sound",
     .labels = "SoundArr",
     .group = "GameSettingsound",
     .key = "soundVolumeIndex",
     .usual = 2,
     .chosen = [](int position) { SoundManager::instance().setBackSoundVolume(volumeAt(position), 0); }},
    {.header = "SoundEff",
     .labels = "SoundEffArr",
     .group = "GameSettingsoundEff",
     .key = "soundEffVolumeIndex",
     .usual = 2,
     .chosen = [](int position) { SoundManager::instance().setEffectSoundVolume(volumeAt(position), 0); }},
    {.header = "TextSize",
     .labels = "TextArr",
     .group = "GameSettingtext",
     .key = "standardPxScaleIndex",
     .usual = 1,
     .chosen = [](int) { instance().isTextSizeChanged_ = true; }},
};

struct GameSetting::Switch
{
    // Also the key in boxes_ and a part of the group's name, so it must differ from row to row.
    const char* text;
    // Asked once while the box is made, for its first state.
    bool (*isOn)();
    // Null where a tap has no effect of its own and storing is enough.
    void (*tapped)(bool isOn) = nullptr;
    // Null where the tap itself saves or sends the choice; store then skips the row. As a function
    // it gives the section at the time of storing.
    Value (*section)() = nullptr; // where it is stored when the window is left, and under which key
    const char* key = nullptr;
    bool sharesLine = false; // with the one before
};
// clang-format off
const GameSetting::Switch GameSetting::switches[]{
    {"enterGameAni", [] { return storedChoice(Cookie::basic(), entryAnimation, 1) != 0; },
     nullptr, &Cookie::basic, entryAnimation},
    {.text = "showVip", .isOn = [] { return mainBlock()["showVip"].orElse(true).truthy(); },
     .tapped = [](bool isOn) { sendHome(NetCCmdType::VIP, {{"showVip", isOn}, {"type", 1}}); }, .sharesLine = true},
    {"showHelpOpt", [] { return storedChoice(Cookie::user(), MapSwitches::HELP, 1) != 0; },
     nullptr, &Cookie::user, MapSwitches::HELP},
    {"hideHorseAni", &MapSwitches::hidesRiders, nullptr, &Cookie::user, MapSwitches::NO_RIDERS},
    {"showMapTexiao", &getMapTexiaoDefault, [](bool) { tell("showMapTexiaoTipFly"); },
     &Cookie::user, MapSwitches::EFFECTS},
    {.text = "showMissWorld", .isOn = [] { return Cookie::user()[missionWord].orElse(true).truthy(); },
     .tapped = &setMissionWord, .sharesLine = true},
    {msgTips, [] { return UIdentity::instance().getSendMsgOpt() != 0; },
     [](bool isOn) { instance().sendMsgTipOptFun(isOn); }},
};
// clang-format on

GameSetting::GameSetting() : ModWinBase(NAME) {}
GameSetting::~GameSetting() = default;

bool GameSetting::getMapTexiaoDefault() { return MapSwitches::showsEffects(); }

// --- Life

void GameSetting::initUiFun()
{
    ModWinBase::initUiFun();
    const auto sheet = keep(rt::make<rt::Sprite>());
    AutoTypeSet rows(sheet, {DownPubWin::normalStartX(), 0, DownPubWin::normalContainWidth(), 0});
    rows.topGap = rows.verSpace = Ui::verSpace1();
    for (const Scale& scale : scales)
        addScale(rows, scale);
    // All boxes are made before any is placed, because store looks up each stored row with at(),
    // which throws for a missing one.
    for (const Switch& row : switches)
        makeSwitch(row);
    if (Verifying::gameSettingShowOther()) addOthers(rows);
    // The height is known only now, after the last row has been added.
    openFrame(sheet, rows.botY + Ui::verSpace1());
}

void GameSetting::initEvtFun()
{
    ModWinBase::initEvtFun();
    atEnd(whenLeaving(rt::handler(this, &GameSetting::store)));
    watchUserData(rt::handler(this, [this](const DataChange& change) {
        // Other changes of the personal data leave the box as it is.
        if (change.area == UserData::personalKey() && change.value.has(msgTips)) refreshMsgTip();
    }));
    refreshMsgTip();
}

// The back key only hides it, and its choices must not wait for a closing that may never come.
void GameSetting::hideFun()
{
    store();
    ModWinBase::hideFun();
}

void GameSetting::disposeUiFun()
{
    // The same object serves the next opening, which must begin without old boxes and without the
    // mark for a changed text size.
    boxes_.clear();
    isTextSizeChanged_ = false;
    ModWinBase::disposeUiFun();
}

// --- What it shows

void GameSetting::addScale(AutoTypeSet& rows, const Scale& scale)
{
    const auto header = keep(SplitComponent::borrow(SplitStyle::TITLE3_STYLE));
    header->setText(say(scale.header));
    rows.add(header, 0, 0, (DownPubWin::normalContainWidth() - header->width()) / 2);

    const Value labels = settings()[scale.labels];
    const int stored = storedChoice(Cookie::basic(), scale.key, scale.usual);
    const auto line = rt::make<rt::Sprite>();
    for (int position = 0; position < labels.size(); ++position) {
        const auto option =
            keep(makeOption(rt::textOf(scale.group, position), rt::toText(labels[position]), scale.group));
        // The tag carries the position: the group's callback reads it and store saves it.
        option->tag = position;
        option->setSelected(position == stored);
        // The line is split into at least four parts. Three options take a quarter each and leave
        // the last one free; five take a fifth each.
        option->setX(position * DownPubWin::normalContainWidth() / std::max(labels.size(), 4));
        line->addChild(option);
    }
    rows.add(line, DownPubWin::normalContainWidth(), Ui::px(58));
    // scale may be held by reference, since the table is static and outlives the window.
    OptionButton::addGroupCallBack(scale.group, rt::handler(this, [&scale](const rt::Key& group) {
                                       scale.chosen(rt::toInt(OptionButton::getSltTags(group)[0]));
                                   }));
}

// Each is a group of its own. It is made even where it is not shown, and then stores what it has found.
void GameSetting::makeSwitch(const Switch& row)
{
    const std::string group = rt::textOf(NAME, "_", row.text);
    OptionButton::setGroupMulti(group, true);
    const auto box = keep(makeOption(group, say(row.text), group));
    box->setSelected(row.isOn());
    boxes_[row.text] = box;
    // The box is looked up at the tap, so the handler needs no reference of its own to it. The row
    // is static, like the scales.
    if (row.tapped)
        OptionButton::addGroupCallBack(group,
                                       rt::handler(this, [this, &row] { row.tapped(boxes_[row.text]->selected()); }));
}

void GameSetting::addOthers(AutoTypeSet& rows)
{
    const double width = DownPubWin::normalContainWidth();
    const auto header = keep(SplitComponent::borrow(SplitStyle::TITLE3_STYLE));
    header->setText(say("GameSetting_Other"));
    rows.add(header, 0, 0, (width - header->width()) / 2);

    const double height = Ui::px(Ui::isHorVersionClient() ? 44 : 64); // a phone has room for fingers
    rt::Ref<rt::Sprite> line;
    for (const Switch& row : switches) {
        const bool isMsgTips = row.text == std::string_view(msgTips);
        // Only the place on the sheet is left out; the box exists and can still be refreshed.
        if (isMsgTips && BanHaoVerifying::gameSetHide()) continue;
        // A row that shares a line goes onto the latest one, so the first row of the table must
        // not share.
        if (!row.sharesLine) rows.add(line = rt::make<rt::Sprite>(), width, height);
        // The second box of a line begins at its middle.
        boxes_[row.text]->setX(row.sharesLine ? width / 2 : 0);
        line->addChild(boxes_[row.text]);
        if (isMsgTips) line->addChild(makePencil());
    }
    // With a single language there is nothing to switch to.
    if (ApplicationConfigure::languagesSupported.size() > 1) {
        const auto button = keep(QmButton::borrow(QmButtonStyle::BtnG_V2, "GameSetting_language"));
        button->setType(3);
        button->setText(say("gamesetting_switchlanguage"));
        button->setMouseEvtFun(rt::handler(this, &GameSetting::tryExchangeGameLanguage));
        rows.add(button);
    }
    addFootnote(rows);
}

rt::Ref<rt::Node2D> GameSetting::makePencil()
{
    const double side = Ui::px(44);
    // Stands to the right of the box, so its place depends on the width of the finished label.
    const auto pencil = makeImage("pencil_modify", NAME, {boxes_[msgTips]->width() + Ui::leftGap3(), 0, side, side});
    onTap(*pencil, NAME, "pencil", [] { openPhoneWindow(); });
    return pencil;
}

void GameSetting::addFootnote(AutoTypeSet& rows)
{
    // Channels on this list get no note, whatever the other settings say.
    for (const Value source : settings()["gongzhonghaoBlackArr"].items())
        if (source == Channel::source()) return;
    if (!ConBasicPubBase::instance().getBasicPubKeyVal("auditingOpen")["settingTipShow"].truthy()) return;
    // The channel's own words go before the general text.
    const Value words = Channel::sourceObj()["usr_gzGongZhonghao"].orFalsy(say("usr_gzGongZhonghao"));
    const auto note = makeText(QmTFStyle::Tip_TF, rt::toText(words), 4);
    note->setMultiLine(true);
    note->setWidth(DownPubWin::normalContainWidth());
    rows.add(note);
}

// With large texts on a low stage the sheet is higher than a frame can be.
void GameSetting::openFrame(const rt::Ref<rt::Sprite>& sheet, double height)
{
    constexpr double aroundSheet = 300; // title and buttons, in pixels of the design
    const auto view = keep(ScrollArea::borrow());
    // At a scale of 1, a stage 960 high leaves 660: a sheet of 500 is shown whole, while one of
    // 800 is seen through a view of 660 and scrolled.
    view->setStyle(Ui::downPubWin_Width(), std::min(height, Ui::stageH() - Ui::px(aroundSheet)), sheet);
    // The item keeps its full height, and not the limited one of the view, so that the end of the
    // sheet can be reached.
    view->setItemSize(0, 0, Ui::downPubWin_Width(), height);
    view->setNoOutside(true);

    const auto button = [](int color, const char* text, const char* tag) {
        return QmBtnPm::getSglBtn(color, say(text), tag, rt::textOf(NAME, "_", tag));
    };
    const Value confirm = button(QmBtnPm::COLOR_RED, "btn_sure", "confirm");
    // The tag decides in onButton what happens: "exit" cleans the user's data, "exitGame" ends the
    // program.
    const Value leave = ApplicationConfigure::PLANT_FORM == "ios"
                            ? button(QmBtnPm::COLOR_GREEN, "ExitAccount", "exit")
                            : button(QmBtnPm::COLOR_GREEN, "ExitGame", "exitGame");
    // A channel can forbid leaving from here; then the confirm button stands alone.
    const bool mayLeave = !Channel::sourceObj()["hideExit"].truthy();
    keep(DownPubWin::borrow())
        ->open(*topSprite(), {.title = say(NAME),
                              .close = rt::handler(&close),
                              .content = view,
                              .buttons = mayLeave ? QmBtnPm::getAtsBtns(leave, confirm) : QmBtnPm::getAtsBtns(confirm),
                              .click = rt::handler(this, &GameSetting::onButton)});
}

// --- What the player does

// Only the server turns them on, once it has a number.
void GameSetting::sendMsgTipOptFun(bool isOn)
{
    tell(isOn ? "sendMsgTipfly" : "sendMsg_cancled");
    if (!isOn) return DoTongjiAction::activateTongji(DoTongjiAction::TYPE_SENDMSG, 0, "");
    // The tap has already ticked the box, so it is taken back here. It is ticked again by
    // refreshMsgTip, when the user data bring the new state.
    boxes_[msgTips]->setSelected(false);
    openPhoneWindow();
}

void GameSetting::refreshMsgTip() { boxes_[msgTips]->setSelected(UIdentity::instance().getSendMsgOpt() != 0); }

void GameSetting::tryExchangeGameLanguage()
{
    // A copy, because the handlers below run long after this method has returned.
    const auto languages = ApplicationConfigure::languagesSupported;
    if (languages.size() < 2) return;
    MsgPm::Opts names;
    std::ranges::transform(languages, std::back_inserter(names.options), &ApplicationConfigure::languageName);
    const auto current = std::ranges::find(languages, ApplicationConfigure::LANGUAGE) - languages.begin();
    const auto choice = MsgPm::getSlgOpts(names, {}, int(current));

    const auto askAgain = [this, languages, choice] {
        // The choice is shared with the box that shows it, so the index is read at the moment of
        // confirming. The second question comes only for a language other than the present one.
        const std::string language = languages.at(std::size_t(choice->selectIndex));
        if (language == ApplicationConfigure::LANGUAGE) return;
        MsgBoxV1::ask(
            NAME, {.text = say("game_confirmToChangeGameLanguageMsg"), .confirm = {rt::handler(this, [this, language] {
                                                                           // The choices are saved first, while the controls
                                                                           // that hold them are still there.
                                                                           store();
                                                                           Application::forceSetGameLanguage(language);
                                                                       })}});
    };
    MsgBoxV1::ask(
        NAME, {.text = say("game_changeGameLanguageMsg"), .options = choice, .confirm = {rt::handler(this, askAgain)}});
}

void GameSetting::onButton(ButtonBase& button)
{
    const Value tag = button.label();
    // Has to come before close, since taking the window down resets the mark.
    if (tag == "confirm" && isTextSizeChanged_) tell("GameSettingTip");
    // The window goes first, so that its closing is not cut off by the end of the program or done
    // after the user's data are cleaned.
    close();
    if (tag == "exit") UserData::cleanUser();
    if (tag == "exitGame") Application::exit();
}

void GameSetting::store() const
{
    // Can be called again after the window was taken down, when boxes_ is empty and at() would
    // throw. A second call while it stands just writes the present state once more.
    if (!uiExist()) return;
    // A group without a selected option leaves the stored position as it was.
    for (const Scale& scale : scales)
        if (const Value chosen = OptionButton::getSltTags(scale.group); chosen.size())
            Cookie::basic().set(scale.key, chosen[0]);
    // Saved as 1 or 0, also for boxes that were not placed on the sheet.
    for (const Switch& row : switches)
        if (row.section) row.section().set(row.key, int(boxes_.at(row.text)->selected()));
    // One flush after both loops is enough for all the values set above.
    Cookie::flush();
}

void GameSetting::close() { Sections::clearSection(NAME, true); }

} // namespace game
