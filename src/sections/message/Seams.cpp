#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "basic/GameShell.h"
#include "basic/account/SessionShell.h"
#include "basic/language/Say.h"
#include "basic/language/TalkText.h"
#include "basic/shells/FightShell.h"
#include "basic/shells/MapShell.h"
#include "basic/usrdtsystem/UGenList.h"
#include "sections/Screens.h"
#include "sections/message/FlyBox.h"
#include "sections/message/Gains.h"
#include "sections/message/MiniMsgBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/message/WorldNotice.h"

namespace game {

namespace {

using Choice = GameShell::Choice;

// --- Plain boxes

void tell(const rt::Key& text) { MsgBox::addMsg(say(text), Application::NAME); }
void ask(const rt::Key& text, const rt::Handler<void()>& confirmed)
{
    MsgBox::ask(Application::NAME, {.text = say(text), .confirm = {confirmed}});
}
void addMsg(const std::string& text, std::string_view requester, const rt::Value& buttons,
            const rt::Handler<void(int)>& answer)
{
    const auto count = [answer](const std::string& tag) { // "btn0" and so on
        answer(tag.starts_with("btn") ? rt::toInt(rt::Value(tag.substr(3))) : -1);
    };
    MsgBox::ask(rt::Key(requester), {.text = text,
                                     .buttons = QmBtnPm::getAtsBtnsFromObjs(buttons),
                                     .answer = rt::handler(&MsgBox::instance(), count),
                                     .isUrgent = true}); // without a connection nothing else counts
}
void tellFor(const std::string& text, const rt::Key& requester, const rt::Handler<void()>& closed)
{
    MsgBox::ask(requester, {.text = text,
                            .answer = rt::handler(&MsgBox::instance(), [closed] { closed(); }),
                            .isUrgent = true}); // he is put out of the game
}
void sayLine(const rt::Key& module, const std::string& text, const rt::Value& general)
{
    const rt::Key id = textOrEmpty(general["id"]);
    const auto view = general.as<General>();
    MsgBox::addGenMsg(text, module, view || !id.text().empty() ? MsgPm::getGen(id, view) : nullptr);
}

// --- Boxes of parts

void showMsg(const std::string& text, const rt::Key& requester, const rt::Key& genId)
{
    MsgBoxV1::ask(requester, {.text = text, .speaker = genId ? MsgPm::getGen(genId) : nullptr});
}

std::string labelOf(const Choice& choice) { return choice.tag ? say(choice.tag) : ""; }

void showConfirmMsg(const std::string& text, const rt::Key& requester, const Choice& confirm)
{
    MsgBoxV1::ask(requester, {.text = text, .confirm = {confirm.chosen, labelOf(confirm)}});
}

void showChoiceMsg(const std::string& text, const rt::Key& requester, const Choice& green, const Choice& red)
{
    const rt::Value buttons =
        QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_GREEN, labelOf(green), green.tag.text()),
                            QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, labelOf(red), red.tag.text()));
    const auto answer = [green, red](const std::string& tag) {
        for (const Choice& choice : {green, red})
            if (tag == choice.tag.text()) choice.chosen();
    };
    MsgBoxV1::ask(requester, {.text = text, .buttons = buttons, .answer = rt::handler(&MsgBoxV1::instance(), answer)});
}

void showMiniMsg(const MapShell::MiniMsg& said)
{
    const auto own = UGenList::instance().getGeneral(MiniMsgBox::NAME, said.area, UserData::uid(), said.genKey);
    MiniMsgBox::ask("NetworkBasic", {.text = said.text,
                                     .speaker = MsgPm::getGen(said.genId, own),
                                     .city = said.cityKey ? MsgPm::getCity(said.cityKey) : nullptr});
}

// --- What needs no answer

void fly(const std::string& text) { FlyBox::addFlyMsg(text, Application::NAME); }
void flyFor(const std::string& text, const rt::Key& requester) { FlyBox::addFlyMsg(text, requester); }
void addNotice(const std::string& text, const rt::Key& requester)
{
    WorldNotice::instance().addNotice(text, requester);
}

} // namespace

void fillMessageSeams()
{
    ApplicationShell::tell = rt::handler(&tell);
    ApplicationShell::ask = rt::handler(&ask);
    ApplicationShell::addFlyMsg = rt::handler(&fly);
    SessionShell::addMsg = rt::handler(&addMsg);
    TalkText::showMsg = rt::handler(&sayLine);
    GameShell::addFlyMsg = rt::handler(&flyFor);
    GameShell::addNotice = rt::handler(&addNotice);
    GameShell::addMsg = rt::handler(&tellFor);
    GameShell::showMsg = rt::handler(&showMsg);
    GameShell::showConfirmMsg = rt::handler(&showConfirmMsg);
    GameShell::showChoiceMsg = rt::handler(&showChoiceMsg);
    MapShell::showMiniMsg = rt::handler(&showMiniMsg);
    FightShell::whenFightIsLeft = rt::handler(&Gains::tell);
}

} // namespace game
