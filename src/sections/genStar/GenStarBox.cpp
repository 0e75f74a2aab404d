#include "sections/genStar/GenStarBox.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/ftTeam/GenTeam.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/component/processbar/ProcessBarStyle.h"
#include "basic/component/window/PubWin.h"
#include "basic/language/Say.h"
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConGenStarBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/general/GenSltTerm.h"
#include "basic/usrdtsystem/rules/War.h"
#include "component/UiBaseConfig.h"
#include "component/text/KivCDText.h"
#include "core/Sections.h"
#include "sections/genStar/GenStarServices.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

struct GenStarBox::Kind
{
    struct Button
    {
        const char *text, *tag, *nameKey;
        int act;
    };
    struct Wait // of a step that takes its time
    {
        Key (GenStarDataUtils::*whose)() const;
        std::int64_t (GenStar::*end)() const;
        int (*seconds)(const General& general);
        const char *prefix, *whileRunning, *whenFinished;
        Button claim;
    };

    const char *name, *title, *withoutGeneral, *rises, *falls, *costTitle, *close;
    const char *pickTitle, *nobodyPicked, *picked, *confirmNobody;
    const char* helpId = nullptr;
    bool showsEmptyTexts = false; // on the seats, without a general
    GenSltTerm (*term)();
    Key (*costId)(const General& general);
    Button start;
    std::optional<Wait> wait = {};
};

namespace {

using Ui = UiBaseConfig;
using Term = GenSltTerm;
using Wait = GenStarBox::Kind::Wait;

constexpr int redrawAfter = 500; // ms, by when the general's record has followed the answer
constexpr int overrun = 2;       // seconds that a countdown goes on, so that the server's clock has passed the end too

const GenStarDataUtils& stars() { return GenStarDataUtils::instane(); }

const GenStarBox::Kind lighting{
    .name = "GenStarDianLiangBox",
    .title = "genStar_dianliang_Title",
    .withoutGeneral = "genStar_dianliang_addGenDownTitle",
    .rises = "genStar_dianliang_shangsheng",
    .falls = "genStar_dianliang_xiajiang",
    .costTitle = "genStar_dianliang_costTitle",
    .close = "genStar_dianliang_btnClose",
    .pickTitle = "genStar_dianliang_Choosedianliang",
    .nobodyPicked = "genStar_dianliang_NoChooseName",
    .picked = "genStar_dianliang_ChooseName",
    .confirmNobody = "genStar_dianliang_NoChooseSC",
    .helpId = "jingxing_dianhua",
    .term = [] { return Term::getMultiTerm(Term::getIsGenStarOpen(0), Term::getCheckHidingCityGen()); },
    .costId = [](const General& general) { return stars().getGenStarOpenCostId(general.id()); },
    .start = {.text = "genStar_dianliang_btnDianliang",
              .tag = "dianLiangGen",
              .nameKey = "getDianLiangGen",
              .act = rules::START_LIGHTING},
    .wait = Wait{.whose = &GenStarDataUtils::getCurInDianLiangGen,
                 .end = &GenStar::openTS,
                 .seconds =
                     [](const General& general) {
                         return stars().getGenStarOpenTime(general.id(), general.genStar().isFirst());
                     },
                 .prefix = "genStar_dianliang_cdTimePrev",
                 .whileRunning = "genStar_dianliang_dianliangzhong",
                 .whenFinished = "genStar_dianliang_dianliangCom",
                 .claim = {.text = "genStar_dianliang_btnJiaoLing",
                           .tag = "getDianLiangGen",
                           .nameKey = "getDianLiangGen",
                           .act = rules::CLAIM_LIGHTING}},
};

const GenStarBox::Kind raising{
    .name = "GenStarLevelUpBox",
    .title = "genStar_levelup_Title",
    .withoutGeneral = "genStar_levelup_addGenDownTitle",
    .rises = "genStar_levelup_shangsheng",
    .falls = "genStar_levelup_xiajiang",
    .costTitle = "genStar_levelup_CostTitle",
    .close = "genStar_levelup_btnClose",
    .pickTitle = "genStar_levelup_chooseTitle",
    .nobodyPicked = "genStar_levelup_noChoose",
    .picked = "genStar_levelup_chooseName",
    .confirmNobody = "genStar_levelup_msgNoChoose",
    .showsEmptyTexts = true,
    .term = [] { return Term::getIsGenStarOpen(1); },
    .costId = [](const General& general) { return stars().getGenStarLevelUpCost(general.genStar().starLv()); },
    .start = {.text = "genStar_levelup_btnLevelUp",
              .tag = "levelUpGen",
              .nameKey = "levelUpGen",
              .act = rules::RAISE_STAR},
};

const GenStarBox::Kind clearing{
    .name = "GenStarClearFMBox",
    .title = "genStar_cFm_Title",
    .withoutGeneral = "genStar_cFm_addGenDownTitle",
    .rises = "genStar_cFm_shangsheng",
    .falls = "genStar_cFm_xiajiang",
    .costTitle = "genStar_cFm_costTitle",
    .close = "genStar_cFm_BtnClose",
    .pickTitle = "genStar_cFm_ChooseTitle",
    .nobodyPicked = "genStar_cFm_NoChooseGenN",
    .picked = "genStar_cFm_ChooseGenN",
    .confirmNobody = "genStar_cFm_NoChooseSC",
    .showsEmptyTexts = true,
    .term =
        [] {
            return Term::getMultiTerm(Term::getIsGenStarLv(ConGenStarBase::instance().genClearFMLvLmt()),
                                      Term::getIsGenClearFM(1));
        },
    .costId = [](const General& general) { return stars().getGenStarClearCostId(general.id()); },
    .start = {.text = "genStar_cFm_BtnClear",
              .tag = "clearGen",
              .nameKey = "getClearGen",
              .act = rules::START_CLEARING},
    .wait = Wait{.whose = &GenStarDataUtils::getCurInClearGen,
                 .end = &GenStar::clearTS,
                 .seconds = [](const General& general) { return stars().getGenStarClearTime(general.id()); },
                 .prefix = "genStar_cFm_cdTimePre",
                 .whileRunning = "genStar_cFm_ing",
                 .whenFinished = "genStar_cFm_Comp",
                 .claim = {.text = "genStar_cFm_BtnJiangLing",
                           .tag = "getClearComGen",
                           .nameKey = "getClearComGen",
                           .act = rules::CLAIM_CLEARING}},
};

std::vector<GenStarConfManager::Effect> effectsOf(const General& general, int position)
{
    const GenStar& star = general.genStar();
    return GenStarConfManager::instane().getGenLocalIndex(general.id(), position, star.starLv(), star.isClearSkill());
}

// The box does it itself, so the picker's callbacks answer false.
bool closePicker()
{
    Sections::clearSection(GenSltWindow::NAME);
    return false;
}

} // namespace

GenStarDianLiangBox::GenStarDianLiangBox() : GenStarBox(lighting) {}
GenStarLevelUpBox::GenStarLevelUpBox() : GenStarBox(raising) {}
GenStarClearFMBox::GenStarClearFMBox() : GenStarBox(clearing) {}

// --- Life

GenStarBox::GenStarBox(const Kind& kind) : SheetBox(kind.name, SHOWS_WEALTH), kind_(kind) {}

// Another general is picked only while the box is hidden.
void GenStarBox::initEvtFun()
{
    SheetBox::initEvtFun();
    listen(Logic95Editor::EVENT, rt::handler(this, &GenStarBox::onAnswer));
    if (general_ && !kind_.wait) watch(*general_, rt::handler(this, &GenStarBox::redraw));
}

void GenStarBox::hideFun()
{
    DelayCall::dlt(std::exchange(redrawKey_, 0));
    topSprite()->removeAll();
    SheetBox::hideFun();
}

void GenStarBox::disposeUiFun()
{
    general_ = nullptr;
    SheetBox::disposeUiFun();
}

// --- What it shows

void GenStarBox::settleState()
{
    if (const Key waiting = kind_.wait ? (stars().*kind_.wait->whose)() : Key())
        general_ = UGenList::instance().getGeneral(name(), UserData::pveKey(), UserData::uid(), waiting);
    if (!general_) {
        state_ = NO_GENERAL;
    } else if (!kind_.wait) {
        state_ = general_->genStar().starLv() >= rules::topStarLevel ? AT_THE_TOP : HAS_GEN;
    } else {
        const auto end = (general_->genStar().*kind_.wait->end)();
        state_ = end == 0 ? HAS_GEN : end > now() ? RUNNING : FINISHED;
    }
}

SheetBox::Look GenStarBox::draw(Sheet& sheet)
{
    settleState();
    if (!kind_.wait) drawLevel(sheet);
    drawTeam(sheet);
    if (state_ == RUNNING) drawProgress(sheet);
    if (state_ == HAS_GEN) {
        sheet.line();
        sheet.cost({}, false, say(kind_.costTitle))->resetItemsById(kind_.costId(*general_));
    }
    return {.title = say(kind_.title),
            .buttons = buttons(),
            .helpId = kind_.helpId ? Key(kind_.helpId) : Key(),
            .showLine = state_ == HAS_GEN && kind_.wait};
}

void GenStarBox::drawLevel(Sheet& sheet) const
{
    if (!general_) return;
    const int level = general_->genStar().starLv();
    const std::string text = say(state_ == AT_THE_TOP ? "starLevel_maxLv_info" : "starLevel_lv_info",
                                 rt::record({{"cur", level}, {"next", level + 1}}));
    sheet.put(*sheet.label(text, 0, 0), sheet.left());
}

void GenStarBox::drawTeam(Sheet& sheet)
{
    const auto team = sheet.add(GenTeam::borrow());
    team->resetData("", sheet.width() - 2 * Ui::leftGap3(), 1, rt::handler(this, &GenStarBox::pickGeneral),
                    rt::handler(this, &GenStarBox::onPosition));
    if (general_) {
        team->setReadyArr({general_});
        team->setSltGen(general_);
    }
    for (int position = 0; position < rules::seatsInTeam; ++position) {
        if (!general_) {
            team->setIconExtText(position, "", kind_.showsEmptyTexts);
            continue;
        }
        const auto effects = effectsOf(*general_, position);
        team->setIconArrow(position, std::ranges::any_of(effects, [](const auto& effect) { return effect.num > 0; }),
                           std::ranges::any_of(effects, &GenStarConfManager::Effect::isFM));
    }
    if (general_) {
        const std::string losses = effectsText(rules::allSeats, true, false); // a cleared star has none to speak of
        team->resetDownText(effectsText(rules::allSeats, false, false) + say(kind_.rises) +
                            (losses.empty() ? "" : "，" + losses + say(kind_.falls)));
    } else {
        team->resetDownText(say(kind_.withoutGeneral));
    }
    sheet.centre(*team);
}

void GenStarBox::drawProgress(Sheet& sheet)
{
    const std::int64_t whole = kind_.wait->seconds(*general_), left = (general_->genStar().*kind_.wait->end)() - now();
    const auto countdown = sheet.add(CDTimeTF::borrow());
    countdown->resetCDTime(CDTimeTF::TYPE_YELLOW_TF0, "d天h小时m分s秒", double(std::min(whole, left + overrun)),
                           rt::handler(this, &GenStarBox::redraw), say(kind_.wait->prefix));
    sheet.centre(*countdown, Ui::standardGap2());
    const auto bar = sheet.add(ProcessBar::borrow(ProcessBarStyle::Pay));
    bar->setWidth(sheet.right() - sheet.left());
    bar->setMax(double(whole));
    bar->setCur(double(std::max<std::int64_t>(whole - left, 0)));
    sheet.centre(*bar);
}

Value GenStarBox::buttons() const
{
    const auto of = [](int color, const Kind::Button& one) {
        return QmBtnPm::getSglBtn(color, say(one.text), one.tag, rt::textOf(PubWin::NAME, one.nameKey));
    };
    const Value close = of(QmBtnPm::COLOR_GREEN, {kind_.close, "closeWindow", "closeWindow", 0});
    if (state_ != HAS_GEN && state_ != FINISHED) return QmBtnPm::getAtsBtns(close);
    return QmBtnPm::getAtsBtns(close, of(QmBtnPm::COLOR_RED, state_ == HAS_GEN ? kind_.start : kind_.wait->claim));
}

std::string GenStarBox::effectsText(int position, bool areLosses, bool withNumbers) const
{
    std::string text;
    for (const auto& effect : effectsOf(*general_, position))
        if (effect.isFM == areLosses) text += effect.name + " " + (withNumbers ? effect.numStr + " " : "");
    return text;
}

// --- What the player does

void GenStarBox::onButton(const std::string& tag)
{
    const Kind::Button* pressed = tag == kind_.start.tag                       ? &kind_.start
                                  : kind_.wait && tag == kind_.wait->claim.tag ? &kind_.wait->claim
                                                                               : nullptr;
    if (!pressed || !general_) return close();
    sendHome(NetCCmdType::DO_GEN_JIANGXING_ACTION,
             {{"act", pressed->act},
              {"genArea", general_->area()},
              {"genKey", general_->genKey()},
              {"price", ConRwdListBase::instance().getRealRwdList(kind_.costId(*general_))}});
}

void GenStarBox::onAnswer(const Key&, const Value& answer)
{
    const bool isClaimed = kind_.wait && answer["act"] == kind_.wait->claim.act;
    if (isClaimed) general_ = nullptr;
    if (isClaimed || answer["act"] == int(rules::RAISE_STAR)) SoundManager::instance().PlaySound("sou_starBell");
    DelayCall::dlt(redrawKey_);
    redrawKey_ = DelayCall::addTimeEvtFun(name(),
                                          rt::handler(this,
                                                      [this] {
                                                          redrawKey_ = 0;
                                                          redraw();
                                                      }),
                                          1, redrawAfter);
}

void GenStarBox::onPosition(int position) const
{
    if (general_) MsgBox::addMsg(effectsText(position, false, true) + "\n" + effectsText(position, true, true), name());
}

void GenStarBox::pickGeneral()
{
    if (state_ == RUNNING || state_ == FINISHED)
        return FlyBox::addFlyMsg(say(state_ == RUNNING ? kind_.wait->whileRunning : kind_.wait->whenFinished), name());
    hide();
    const Term own =
        UserData::getCurAreaKey() == UserData::pveKey() ? Term::getPveUsrKingdom() : Term::getPvpUsrKingdom();
    Sections::show(GenSltWindow::NAME, name(),
                   GenSltWindow::createParam({.topText = say(kind_.pickTitle),
                                              .genVec = UGenList::instance().getGenVecMatchTerm(
                                                  name(), Term::getMultiTerm(own, Term::getIsGenStar(1), kind_.term())),
                                              .selectLmt = 1,
                                              .confirmFun = rt::handler(this, &GenStarBox::onPickConfirmed),
                                              .cancelFun = rt::handler(&closePicker),
                                              .changeFun = rt::handler(this, &GenStarBox::onPicked)}));
    GenSltWindow::instance().resetDownText(say(kind_.nobodyPicked));
}

void GenStarBox::onPicked(const Generals& selection)
{
    general_ = selection.empty() ? nullptr : selection.front();
    GenSltWindow::instance().resetDownText(general_ ? say(kind_.picked) + general_->name() : say(kind_.nobodyPicked));
}

bool GenStarBox::onPickConfirmed(const Generals& selection)
{
    if (!selection.empty()) {
        general_ = selection.front();
        return closePicker();
    }
    MsgBox::ask(name(), {.text = say(kind_.confirmNobody), .confirm = {rt::handler(this, [] { closePicker(); })}});
    return false;
}

} // namespace game
