#include "sections/city/CityMainDetailWindow.h"

#include "basic/LocalResPath.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/general/GenMinorIcon.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/component/player/PName.h"
#include "basic/component/text/SpecialNameText.h"
#include "basic/language/Say.h"
#include "basic/net/command/CityCommands.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "component/text/KivCDText.h"
#include "core/Sections.h"
#include "sections/city/CityDetail.h"
#include "sections/city/CityParam.h"
#include "sections/city/mod/ModifyCityNameWin.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double pictureWidth = 640, pictureHeight = 596;
constexpr int onPaper = 3; // the variant of the rows' texts
constexpr std::uint32_t paperInk = 0x643D2E;

struct Slot
{
    const char *touchKey, *helpId = nullptr;
};
constexpr Slot slots[]{{"businessClickFun"},
                       {"agricultureClickFun"},
                       {"medicGenClickFun", "PvPcity_weirenyishi"},
                       {"starGenClickFun", "PvPcity_weirenjiangxing"},
                       {"adviserGenClickFun", "PvPcity_weirenjunshi"}};

rt::Ref<QmTextfield> rowText(const std::string& text) { return makeText(QmTFStyle::Title_TF2, text, onPaper); }
std::string ifKnown(int number) { return number > 0 ? rt::textOf(number) : say("NoGang"); }

double headBottom() { return Ui::stageH() - TabTFOptions::optionsHeight() - Ui::bottomWH() - Ui::cityInfoH(); }
double tabBarY() { return headBottom() - Ui::px(4); }

int defenceBonusOf(const City& city)
{
    if (!city.isPvpCity()) return rules::wholePercent(city.lv() / 10.0);
    return rules::wholePercent(rules::sharedDefenceBonus(clientTables(), city.lv(), city.extType()));
}

} // namespace

// --- Life

bool CityMainDetailWindow::reset(const rt::Value& actPar)
{
    const auto city = cityOfParam(actPar);
    if (!city) return false;
    if (city != city_) release();
    city_ = city;
    return ModWinBase::reset(actPar);
}

void CityMainDetailWindow::initUiFun()
{
    officials_ = rt::make<CityOfficials>(city_);
    const auto ground = keep(makeImage("@color@0xffDECFAE", NAME, {0, 0, modStageW(), Ui::stageH()}));
    bottomSprite()->addChild(ground);
    ground->addChild(Scenery::wash(Scenery::river, {0, 0, modStageW(), Ui::bottomY1()}, 0.28));
    TouchObjects::add(ground.get(), NAME, "ground", boxOf(*ground));

    const auto tabs = keep(TabTFOptions::borrow());
    tabs->setTabSltChgCallBack(rt::handler(this, &CityMainDetailWindow::onTab));
    tabs->resetTabItems({say("city_xinxi"), say("city_weiren")}, tabIndex_, NAME);
    tabs->setY(tabBarY());
    bottomSprite()->addChild(tabs);
}

void CityMainDetailWindow::initEvtFun()
{
    ModWinBase::initEvtFun();
    watch(*city_, rt::handler(this, &CityMainDetailWindow::refreshUi));
}

void CityMainDetailWindow::showFun()
{
    ModWinBase::showFun();
    refreshUi();
}

void CityMainDetailWindow::disposeFun()
{
    ModWinBase::disposeFun();
    officials_ = nullptr;
    city_ = nullptr;
}

void CityMainDetailWindow::onTab(int index)
{
    tabIndex_ = index;
    refreshUi();
}

void CityMainDetailWindow::refreshUi()
{
    giveBackAll("page");
    const auto page = keep(rt::make<rt::Sprite>(), "page"), tab = rt::make<rt::Sprite>();
    bottomSprite()->insertChild(page, 1); // between the ground and the tab bar
    addPicture(*page);
    addName(*page);
    addLevelStrip(*page);

    const double top = tabBarY() + TabTFOptions::optionsHeight(), room = Ui::bottomY1() - Ui::verSpace1() - top;
    tabIndex_ == 0 ? addInformation(*tab, room - Ui::verSpace1()) : addAppointments(*tab);
    const double height = tab->height(), scale = std::min(1.0, (room - Ui::verSpace1()) / std::max(height, 1.0));
    setScale(*tab, scale); // a city under tribute has more rows than fit
    tab->moveTo(modStageW() * (1 - scale) / 2, top + (room - height * scale) / 2);
    page->addChild(tab);
}

// --- The head

void CityMainDetailWindow::addPicture(rt::Sprite& page)
{
    const rt::Rect box{0, Ui::topH1(), modStageW(), headBottom() - Ui::topH1()};
    const double scale = std::max(box.width / pictureWidth, box.height / pictureHeight);
    const auto picture = makeImage(LocalResPath::getCityIconPath(rt::textOf("city_", city_->lv() / 2 + 1)), NAME,
                                   {0, 0, scale * pictureWidth, scale * pictureHeight});
    centreIn(*picture, box);
    const auto head = rt::make<rt::Sprite>();
    head->addChild(picture);
    head->setClipRect(box);
    page.addChild(head);
}

void CityMainDetailWindow::addName(rt::Sprite& page)
{
    const auto name = rt::make<SpecialNameText>();
    name->setName(city_->name());
    const auto details = onPage(QmImage::borrow("xiangqing", NAME));
    details->setWidth(1.1 * QmImage::getPlanW("xiangqing"));
    details->setHeight(1.1 * QmImage::getPlanH("xiangqing"));

    const double top = Ui::topH1() + Ui::verSpace3();
    const double room = headBottom() - Ui::cityLvUpBackH() - details->height() - 2 * Ui::verSpace1() - top;
    setScale(*name, std::min(Ui::px(1.4), room / std::max(name->height(), 1.0)));
    name->moveTo(modStageW() - Ui::leftGap2() - name->width(), top);
    details->moveTo(name->x() + (name->width() - details->width()) / 2, top + name->height() + Ui::verSpace1());
    page.addChild(name);
    page.addChild(details);

    onTap(*details, NAME, "_xiangqingBtn", [this] { MsgBoxV1::showMsg(NAME, city_->intro()); });
    if (!city_->isPvpCity() || !city_->isUsrMaster()) return;
    onTap(*name, NAME, "cityName",
          [this] { Sections::show(ModifyCityNameWin::NAME, NAME, ModifyCityNameWin::createParam(city_)); });
}

void CityMainDetailWindow::addLevelStrip(rt::Sprite& page)
{
    const rt::Rect strip{0, headBottom() - Ui::cityLvUpBackH(), modStageW(), Ui::cityLvUpBackH()};
    const auto band = makeImage("@color@0xff000000", NAME, strip);
    band->setAlpha(0.6);
    page.addChild(band);
    const auto level =
        makeText(QmTFStyle::Atv_Intro, rt::textOf("LV: ", city_->lv() + 1, "/", city_->cityLv().topLv() + 1));
    level->setColor(Ui::fontColor3());
    centreIn(*level, {Ui::leftGap5(), strip.y, level->width(), strip.height});
    page.addChild(level);

    double right = strip.width - Ui::leftGap5();
    const auto addButton = [&](const char* key, const char* text, const ButtonBase::Handler& click) {
        const auto button = onPage(QmButton::borrow(QmButtonStyle::Btn_City_LvUp, rt::textOf(NAME, "_", key)));
        button->setText(say(text));
        button->setLabel(key);
        button->setMouseEvtFun(click);
        centreIn(*button, {right - button->width(), strip.y, button->width(), strip.height});
        right = button->x() - Ui::leftGap3();
        page.addChild(button);
    };
    if (!city_->isUsrMaster()) return;
    if (city_->isPvpCity())
        addButton("zhanzhenBtn", "cityMainDetal_cityBuZhen",
                  rt::handler(officials_.get(), &CityOfficials::setFightScene));
    if (!city_->cityLv().isTopLv())
        addButton("cityLvUp", "cityMainDetal_cityLvUp", rt::handler(this, &CityMainDetailWindow::cityLvClickFun));
}

void CityMainDetailWindow::cityLvClickFun()
{
    Sections::show(CityDetail::NAME, NAME,
                   CityDetail::createParam(city_->area(), city_->cityKey(), CityDetail::TYPE_LVUP));
}

// --- What is known of the city

// Labels at the left and values at the right, from the top down.
class CityMainDetailWindow::Rows
{
public:
    Rows(CityMainDetailWindow& window, rt::Sprite& tab)
        : left(1.5 * Ui::leftGap5()),
          right(window.modStageW() - left),
          window_(window),
          tab_(tab)
    {}

    void add(const rt::Ref<rt::Node2D>& label, const rt::Ref<rt::Node2D>& value, const rt::Key& helpId = {})
    {
        const double height = std::max({lineHeight_, label->height(), value->height()});
        lines_.emplace_back();
        put(label, {left, y_, label->width(), height});
        put(value, {right - value->width(), y_, value->width(), height});
        if (helpId) {
            const auto help = window_.onPage(TipHelpBtn::borrow());
            help->resetHelpTipBtn(helpId);
            put(help, {right + Ui::leftGap4(), y_, help->width(), height});
        }
        y_ += height + Ui::verSpace1();
    }
    void add(const rt::Key& label, const std::string& value, const rt::Key& helpId = {})
    {
        add(rowText(label ? say(label) : ""), rowText(value), helpId);
    }
    void addCountdown(const rt::Key& label, int seconds)
    {
        const auto countdown = window_.onPage(KivCDText::borrow());
        countdown->init(QmTFStyle::Title_TF2, seconds);
        countdown->setType(onPaper);
        add(rowText(say(label)), countdown);
    }
    void addPlayer(const rt::Key& label, const std::string& uid, std::string_view style,
                   const std::string& lordName = "")
    {
        if (uid.empty()) return add(label, "");
        const auto name = window_.onPage(PName::borrow());
        name->resetPlayerName(uid, style, 2, "", "", lordName);
        add(rowText(say(label)), name);
    }

    // So many that they do not fit move together, as far as their letters allow.
    void fitInto(double room)
    {
        const double over = std::max(y_ - Ui::verSpace1() - room, 0.0) / std::max(std::ssize(lines_) - 1.0, 1.0);
        for (int i = 0; const auto& line : lines_) {
            for (const auto& node : line)
                node->setY(node->y() - i * std::min(over, airShare * lineHeight_));
            ++i;
        }
    }

    const double left, right;

private:
    void put(const rt::Ref<rt::Node2D>& node, const rt::Rect& box)
    {
        centreIn(*node, box);
        tab_.addChild(node);
        lines_.back().push_back(node);
    }

    static constexpr double airShare = 0.3; // of a line
    CityMainDetailWindow& window_;
    rt::Sprite& tab_;
    const double lineHeight_ = rowText("：")->height();
    std::vector<std::vector<rt::Ref<rt::Node2D>>> lines_;
    double y_ = 0;
};

void CityMainDetailWindow::addInformation(rt::Sprite& tab, double room)
{
    Rows rows(*this, tab);
    addKnown(rows);
    rows.fitInto(room);
}

void CityMainDetailWindow::addKnown(Rows& rows)
{
    rows.addPlayer("cityMainDetal_suoshu", city_->masterId(), PName::STYLE_GANG_LIST_BAR_NAME, city_->masterName());
    rows.add("cityMainDetal_shouchengjiacheng", rt::textOf(defenceBonusOf(*city_), "%"), "chengchixiangqing_shoucheng");
    if (!city_->isPvpCity() && !city_->isUsrMaster()) {
        const auto& advice = CityPowRecommendManager::instance();
        rows.add("cityMainDetal_winnerNum", ifKnown(advice.cityFightSucPlayerNum(city_->cityKey())));
        rows.add("cityMainDetal_tuijianZhanli", ifKnown(advice.cityPowRecommend(city_->cityKey())));
    }
    if (city_->isUsrMainCity())
        rows.add("cityMainDetal_curGenNum", rt::textOf(city_->getGenNum()));
    else
        rows.add("cityMainDetal_rongnawujiang", rt::textOf(city_->getGenNum(), "/", city_->genNumLmt()));
    addTaxRows(rows);

    if (!city_->isPvpCity()) return;
    if (city_->mianZhan()) addTruceRows(rows);
    if (!city_->isWarning()) return;
    const auto warning = makeText(QmTFStyle::Proper_TF2, say("pvp_warningCity"));
    warning->setColor(Ui::fontColor10());
    warning->setMultiLine(true);
    warning->setWidth(rows.right - rows.left);
    rows.add(warning, rowText(""), "pvp_warningText");
}

void CityMainDetailWindow::addTaxRows(Rows& rows)
{
    const CityTax tax = city_->cityTax();
    const bool isShared = city_->isPvpCity(), isOwn = city_->isUsrMaster();
    rows.add("cityMainDetal_shuishou",
             isShared ? rt::textOf("◥", tax.getTaxWuHun()) : rt::textOf("▽", isOwn ? tax.getTaxGameMoney() : 0),
             "chengchixiangqing_shuishou");
    if (!isShared) rows.add(rt::Key(), rt::textOf("⊿", isOwn ? tax.getTaxFood() : 0));
    if (isShared || isOwn) rows.addCountdown("cityMainDetal_shuishoudaojishi", tax.getTaxCdLeftTime());
}

void CityMainDetailWindow::addTruceRows(Rows& rows)
{
    rows.addCountdown("cityMainDetal_mianzhanCdTime", city_->mianZhanTime());
    if (city_->plunderId().empty()) return;
    rows.addPlayer("cityMainDetal_shangogng", city_->plunderId(), PName::STYLE_RANK_LIST_BAR_NAME);

    const auto link = makeText(QmTFStyle::UnderLine_TF, say("city_shanggongLink"));
    link->setColor(paperInk);
    const auto release = onPage(QmButton::borrow(QmButtonStyle::BtnF_V2, rt::textOf(NAME, "_jiechu")));
    release->setText(say("city_jiechuShanggong"));
    release->setMouseEvtFun(rt::handler(this, &CityMainDetailWindow::shanggongJiechuBtnHandler));
    onTap(*link, NAME, "_shanggongDesLink", [] { MsgBoxV1::showMsg(NAME, say("shanggong_des")); });
    const auto label = rt::make<rt::Sprite>(); // which takes the area along when the rows move together
    label->addChild(link);
    rows.add(label, release);
}

void CityMainDetailWindow::shanggongJiechuBtnHandler()
{
    const rt::Key costId = rules::keyOf(ConPvpBase::instance().getPvpConfig()["jiechu"]);
    MsgBox::ask(NAME, {.text = say("city_jiechuCost") + ConRwdListBase::instance().getStrById(costId),
                       .confirm = {rt::handler(this, &CityMainDetailWindow::jiechuShanggongFun)}});
}

void CityMainDetailWindow::jiechuShanggongFun()
{
    if (city_) DoCityAction::removeCityPlunder(city_->area(), city_->cityKey());
}

// --- Its officials

void CityMainDetailWindow::addAppointments(rt::Sprite& tab)
{
    const bool isShared = city_->isPvpCity();
    if (isShared && !city_->isUsrMaster()) return;
    const int first = isShared ? rules::POST_MEDIC : rules::POST_BUSINESS, count = isShared ? 3 : 2;
    const double side = 0.22 * Ui::bottomBarWid(), gap = isShared ? 2 * Ui::leftGap4() : Ui::leftGap5();
    const double left = (modStageW() - count * (side + gap) + gap) / 2;
    for (int i = 0; i < count; ++i)
        addSlot(tab, rules::Post(first + i), {left + i * (side + gap), 0, side, side});
}

void CityMainDetailWindow::addSlot(rt::Sprite& tab, rules::Post post, const rt::Rect& box)
{
    const auto holder = city_->isUsrMaster() ? officials_->holderOf(post) : nullptr;
    const auto slot = onPage(GenMinorIcon::borrow());
    slot->init(GenMinorIcon::GEN, box.width);
    holder ? slot->refreshCityGeneralNew(holder) : slot->refreshCityUnGeneralNew(post);
    slot->moveTo(box.x, box.y);
    tab.addChild(slot);
    if (!city_->isUsrMaster()) return;
    onTap(*slot, NAME, slots[post].touchKey, [this, post] { officials_->businessClickFun(post); });

    rt::Ref<rt::Node2D> below;
    if (slots[post].helpId) {
        const auto help = onPage(TipHelpBtn::borrow());
        help->resetHelpTipBtn(slots[post].helpId, TipHelpBtn::SMALL);
        below = help;
    } else {
        const bool isBusiness = post == rules::POST_BUSINESS;
        const CityTax tax = city_->cityTax();
        const int percent =
            rules::wholePercent(isBusiness ? tax.getTaxGameMoneyScaleEx() : tax.getTaxGameFoodScaleEx());
        below = rowText(sayNum(isBusiness ? "cityMainDetal_tongqian" : "cityMainDetal_liangcao", percent));
    }
    below->moveTo(box.x + (box.width - below->width()) / 2, box.height + Ui::verSpace1());
    tab.addChild(below);
}

} // namespace game
