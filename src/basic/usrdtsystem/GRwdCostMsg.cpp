/*
 * Picks one lack from a list and tells the player about it. Every lack gets a weight from its kind
 * and from whether "lackInfo" has words for it, and the heaviest wins. Its text is built from
 * those words or from a default, and then goes either to a method of UMoneyFoodEtc that leads to a
 * source, or to a flying message.
 */
#include "basic/usrdtsystem/GRwdCostMsg.h"

#include "basic/GameShell.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"

namespace game {

namespace {

constexpr int weightiestFirst[] = {GRwdCost::TYPE_WEALTH, GRwdCost::TYPE_PROP, GRwdCost::TYPE_GENERAL,
                                   GRwdCost::TYPE_GEN_PIECE};

// All else is told in passing.
constexpr struct
{
    // Compared with the id of the lack alone; its type plays no part.
    std::string_view id;
    void (UMoneyFoodEtc::*lead)(const std::string& askMsg) const;
} boxes[] = {
    {GRwdCost::ID_GAME_MONEY, &UMoneyFoodEtc::tryGotoShopAndGetGameMoney},
    {GRwdCost::ID_USER_MONEY, &UMoneyFoodEtc::tryGotoPayAndGetUserMoney},
    {GRwdCost::ID_FOOD, &UMoneyFoodEtc::tryGotoShopAndGetFood},
    {ConPropBase::GANG_MONEY_PROP_ID, &UMoneyFoodEtc::tryGotoGangAndGangMoney},
};

rt::Value wordsFor(const GRwdCost::Lack& lack) { return ConPart{"lackInfo"}(rt::textOf(lack.type), lack.id); }

int weightOf(const GRwdCost::Lack& lack)
{
    // Wealth gives 4, items 3, generals 2, pieces 1, and a type not in the array 0. The 1000 for
    // own words outweighs them all: a piece with words has 1100, wealth without them 400.
    const auto rank = std::end(weightiestFirst) - std::ranges::find(weightiestFirst, lack.type);
    return int(rank) * 100 + (wordsFor(lack).isNull() ? 0 : 1000);
}

std::string messageOf(const GRwdCost::Lack& lack)
{
    const rt::Value facts = rt::record({{"lackNum", lack.needNum - lack.stockNum},
                                        {"needNum", lack.needNum},
                                        {"stockNum", lack.stockNum},
                                        {"name", GRwdCost::getTypeIdName(lack.type, lack.id)}});
    if (const rt::Value words = wordsFor(lack); !words.isNull())
        return ConLanguageBase::getReplaceStr(textOrEmpty(words["infoStr"]), facts);
    const bool isPiece = lack.type == GRwdCost::TYPE_GEN_PIECE;
    return ConLanguageBase::getLanguage(isPiece ? "wealthLack_GenPieceDefPromptMsg" : "wealthLack_DefPromptMsg", facts);
}

} // namespace

void GRwdCostMsg::reportWealthLackMsg(const std::vector<GRwdCost::Lack>& lackArr) const
{
    if (lackArr.empty()) return;
    // The empty list has to be turned away before this, as there would be no element to
    // dereference. Among equal weights max_element gives the first.
    const GRwdCost::Lack& lack = *std::ranges::max_element(lackArr, {}, weightOf);
    for (const auto& [id, lead] : boxes)
        if (id == lack.id) return (UMoneyFoodEtc::instance().*lead)(messageOf(lack));
    GameShell::addFlyMsg(messageOf(lack), NAME);
}

} // namespace game
