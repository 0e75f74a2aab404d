#include "sections/payatv/PayAtvPrize.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/gang/Gang.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/payatv/PayAtv.h"
#include "sections/payatv/PrizeRefresh.h"
#include "sections/pei/RewardWidgets.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

namespace ranking = rules::payRanking;
using Ui = UiBaseConfig;
using rt::Value;

// By ranking::GuildPrize. Its title is the same with "_t".
constexpr struct
{
    const char* text;
    bool differsByPlace = false;
} guildPrizes[]{{"payAtv_gang_all"},
                {"payAtv_gang_bangzhu"},
                {"payAtv_gang_lucky"},
                {"payAtv_gang_fst", true},
                {"payAtv_gang_scd", true}};

PayAtv& window() { return PayAtv::instance(); }

std::string tierDescription()
{
    const Value lastPlaces = window().config()["prizeIndex"];
    if (lastPlaces.isNothing()) return say("payAtv_prize_get_detail");
    std::string pieces;
    for (int tier = 0; tier < lastPlaces.size(); ++tier) {
        const auto [first, last] = PrizeRefresh::placesOf(lastPlaces, tier);
        pieces += say("payAtv_prize_get_detail2",
                      rt::record({{"num", first == last ? rt::textOf(last) : rt::textOf(first, "~", last)}}));
    }
    return say("payAtv_prize_get_detail1", rt::record({{"prize", pieces}, {"num", lastPlaces.size()}}));
}

std::string guildTip(int place, const Value& row)
{
    if (ranking::hasPaidEnoughForAll(window().config(), place, row)) return say("payAtv_prize_gang_tip");
    return say(rt::textOf("payAtv_prize_gang_tip", place),
               rt::record({{"payLmt", window().config()["getAllPrizePay"][place]}}));
}

} // namespace

void PayAtvPrize::build() { watchUserData(rt::handler(this, &PayAtvPrize::onData)); }

void PayAtvPrize::refresh(int index, const Value& row, int kind)
{
    index_ = index;
    row_ = row.orElse(rt::record());
    kind_ = kind;
    canPrize_ = mayClaim();

    rt::Sprite& sheet = redraw();
    const rt::Rect head{0, 0, size_.x, Ui::px(62)}, buttons{0, size_.y - Ui::px(100), size_.x, Ui::px(90)};
    const double tip = kind == GUILD ? Ui::px(44) : 0;
    if (kind == PERSONAL) sheet.addChild(Scenery::wash(Scenery::river, {0, 0, size_.x, buttons.y}, 0.45));
    addLine(sheet, QmTFStyle::Atv_Title, say("payAtv_prize_num", rt::record({{"num", index + 1}})), head,
            OnPaper::WINE);
    panel_ = widgets_.keep(ScrollUiDisplay::borrow(), drawn);
    panel_->setScrollBase(size_.x, buttons.y - tip - head.height);
    panel_->setY(head.height);
    sheet.addChild(panel_);
    end_ = 0;
    kind == GUILD ? addGuildPrizes() : addPersonalPrizes();
    panel_->refreshItemSize(size_.x, end_);
    if (tip)
        addLine(sheet, QmTFStyle::Atv_Mainbody, guildTip(index, row_), {0, buttons.y - tip, size_.x, tip},
                OnPaper::WINE);
    addButtons(sheet, buttons);
}

void PayAtvPrize::rankDataRefresh(const Value& guilds)
{
    if (kind_ == GUILD && window().isPrizeTime() && guilds[index_].isRecord()) refresh(index_, guilds[index_], kind_);
}

void PayAtvPrize::onData(const DataChange& change)
{
    if (canPrize_ && changesMainBlock(change)) refresh(index_, Value(row_), kind_);
}

bool PayAtvPrize::mayClaim() const
{
    if (!window().isPrizeTime()) return false;
    return kind_ == GUILD ? PayAtv::canGangPrize(row_["name"], row_)
                          : window().isPrize() && row_["name"] == UserData::uid();
}

// --- What scrolls

void PayAtvPrize::addTitle(const rt::Key& text, const rt::Key& helpId)
{
    const rt::Rect box{0, std::exchange(end_, end_ + Ui::px(54)), size_.x, Ui::px(54)};
    const auto title = widgets_.keep(SplitComponent::borrow(SplitStyle::TITLE2_STYLE), drawn);
    title->setText(say(text));
    centreIn(*title, box);
    panel_->itemMainSpr()->addChild(title);
    if (!helpId) return;
    const auto help = widgets_.keep(TipHelpBtn::borrow(), drawn);
    help->resetHelpTipBtn(helpId);
    centreIn(*help, {box.right() - box.height, box.y, box.height, box.height});
    panel_->itemMainSpr()->addChild(help);
}

void PayAtvPrize::addRewards(const Value& idOrList)
{
    const auto rewards = widgets_.keep(RwdCmpt::borrow(), drawn);
    rewards->resetRwdCmpt(RwdCmpt::LINE, idOrList.isArray()
                                             ? idOrList
                                             : ConRwdListBase::instance().getPreViewRwdList(textOrEmpty(idOrList)));
    panel_->addToItemSpr(rewards, (size_.x - rewards->width()) / 2, std::exchange(end_, end_ + rewards->height()));
}

void PayAtvPrize::addText(const std::string& text)
{
    const rt::Rect box{Ui::leftGap3(), end_, size_.x - 2 * Ui::leftGap3(), 0};
    end_ +=
        addParagraph(*panel_->itemMainSpr(), QmTFStyle::Atv_Mainbody, text, box, OnPaper::BROWN, "center")->height() +
        Ui::standardGap2();
}

void PayAtvPrize::addPersonalPrizes()
{
    const Value config = window().config();
    const int tier = ranking::tierOf(config, index_);
    const std::string ownHelp = rt::textOf("payAtv_prize_", window().missIdEx(), "_", tier);
    addTitle("payAtv_prize_deatil_title",
             Languages::isLanguageExist("smallHelp_" + ownHelp) ? ownHelp : "payAtv_prize_detail_default");
    addRewards(config["prizeId"][tier]);
    if (config["mustGet"][tier].truthy()) {
        addTitle("payAtv_prize_must_one");
        addRewards(config["mustGet"][tier]);
    }
    addText(tierDescription());
}

void PayAtvPrize::addGuildPrizes()
{
    const Value config = window().config(), prizes = config["showPeizeList"][index_],
                share = config["exPercent"][index_];
    if (!prizes.size()) return addRewards({});
    for (int i = 0; i < std::min(prizes.size(), int(std::size(guildPrizes))); ++i) {
        const auto& [text, differsByPlace] = guildPrizes[i];
        addTitle(rt::textOf(text, "_t"));
        addRewards(prizes[i]);
        addText(say(differsByPlace ? rt::textOf(text, index_) : text, rt::record({{"gangJF", config["score"]}})));
        if (i != ranking::FOR_ALL || !share.truthy()) continue;
        addTitle("payAtv_gang_all_ex_t");
        addRewards(rt::array({rt::record({{"id", GRwdCost::ID_USER_MONEY},
                                          {"type", int(GRwdCost::TYPE_WEALTH)},
                                          {"gl", 1},
                                          {"num", ranking::extraGold(config, index_, row_)}})}));
        addText(say(rt::textOf("payAtv_gang_all_ex", index_), rt::record({{"payPct", share}})));
    }
}

// --- Buttons

void PayAtvPrize::addButtons(rt::Sprite& sheet, const rt::Rect& box)
{
    rt::Rect main = box;
    if (kind_ == GUILD && row_["name"].truthy()) {
        main = {box.width / 2, box.y, box.width / 2, box.height};
        widgets_.keep(borrowButton(sheet, QmButtonStyle::BtnC_V2, "PayAtvPrize_view", say("btn_chakan"),
                                   {0, box.y, main.width, box.height}, rt::handler(this, &PayAtvPrize::onView),
                                   QmBtnPm::COLOR_YELLOW),
                      drawn);
    }
    const bool isClaimed =
        kind_ == GUILD && window().isPrizeTime() && !canPrize_ && PayAtv::hasThisGangPrize(row_["name"], row_);
    widgets_.keep(borrowButton(sheet, QmButtonStyle::BtnC_V2, "PayAtvPrize_main",
                               say(canPrize_   ? "tpys_deatil_but_get"
                                   : isClaimed ? "mail_rwdGetComplete"
                                               : "btn_sure"),
                               main, isClaimed ? Work() : rt::handler(this, &PayAtvPrize::onMain)),
                  drawn);
}

void PayAtvPrize::onMain()
{
    if (!mayClaim()) return kind_ == GUILD ? window().showPayAtvGangRank() : window().showPayAtvRank();
    if (kind_ == GUILD)
        return MsgBox::ask(
            NAME, {.text = say("payAtv_prize_gangGet_msg", rt::record({{"donateLmt", window().config()["score"]}})),
                   .confirm = {rt::handler(this, [] { window().send(ranking::CLAIM_FOR_GUILD); })}});

    const Value ids = window().atvUserData()["prizeId"];
    if (ids.size() < 2 && PrizeRefresh::isCertain(ids[0])) return window().send(ranking::CLAIM);
    Sections::show(PrizeRefresh::NAME, NAME,
                   PrizeRefresh::createParam(index_, window().missIdEx(), rt::handler(this, &PayAtvPrize::onAnswer)));
}

void PayAtvPrize::onView() const
{
    if (!GGangList::instance().getGangDt(rules::keyOf(row_["name"])))
        return FlyBox::addFlyMsg(say("payAtv_rank_gang_notexit"), NAME);
    window().showOneGangRank(index_, row_, kind_);
}

void PayAtvPrize::onAnswer(int answer, int entry) const
{
    if (kind_ == GUILD) return;
    if (answer == PrizeRefresh::REDRAW) return window().send(ranking::REDRAW, entry);
    if (mayClaim()) window().send(ranking::CLAIM);
}

} // namespace game
