#include "sections/prop/UGenPieceStore.h"

#include "basic/component/genpiece/GenPieceIconMultiGroup.h"
#include "basic/language/Say.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/UGenPieceList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConGenPieceBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "core/Sections.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/message/FlyBox.h"
#include "sections/prop/GenPieceDetail.h"
#include "sections/prop/GenPieceSltWindow.h"
#include "sections/prop/OwnedGenerals.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using Piece = rt::Ref<GenPiece>;
using Pieces = UGenPieceList::Pieces;

struct Tab
{
    int minQlt, maxQlt;
};
constexpr Tab tabs[]{{0, 4}, {4, 4}, {3, 3}, {2, 2}, {1, 1}, {0, 0}};

std::vector<std::string> tabNames()
{
    std::vector<std::string> names;
    for (const auto& [least, most] : tabs)
        names.push_back(least == most ? textOrEmpty(ConGenBase::instance().getGenQltNameArr()[least])
                                      : say("genPiece_tabQltAll"));
    return names;
}

Pieces piecesOf(GenPieceSltTerm term = {})
{
    term.sortType = GenPieceSltTerm::SORT_TYPE_NUM;
    return UGenPieceList::instance().getGenPieceVecMatchTerm(UGenPieceStore::NAME, term);
}

void goRecruiting()
{
    Sections::clearSectionList(false);
    Sections::show("RecruitEntry", UGenPieceStore::NAME, rt::record({{"type", -1}}));
}

void tell(const Key& textKey, const Value& filling = {})
{
    FlyBox::addFlyMsg(say(textKey, filling), UGenPieceStore::NAME);
}

// --- Several at once. Super pieces stand in for those that are missing, whoever of their quality lacks them.

int shortfallOf(const GenPiece& piece) { return std::max(piece.cmpMinNum() - piece.num(), 0); }
int superPiecesFor(const GenPiece& piece) { return UPropList::instance().getPropNum(piece.superPiecePropId()); }

bool mayJoinBatch(const Piece& piece)
{
    const int citiesNeeded = ConGenPieceBase::instance().getCmpOwnGenPveCityLmt();
    if (isUserHasGen(piece->genId()) && MissConditionFun::instance().ownCityNumFun() < citiesNeeded) {
        tell("cmpOwnGenPveCityNumLmt", rt::record({{"pveCityNum", citiesNeeded}}));
        return false;
    }
    int left = superPiecesFor(*piece);
    for (const Piece& chosen : GenPieceSltWindow::instance().selectVec())
        if (chosen->quality() == piece->quality()) left -= shortfallOf(*chosen);
    if (piece->isPieceEnoughCmp() || shortfallOf(*piece) <= left) return true;
    tell("genPieceCmd_superPieceNotEnough");
    return false;
}

// His own pieces, as many as he has by then, but no more super pieces than the card shows.
Value addCost(const GenPiece& piece, const Value& price = {})
{
    return GRwdCost::addPropToParam(piece.superPiecePropId(), shortfallOf(piece), {},
                                    GRwdCost::addGenPieceToParam(piece.genId().text(), piece.cmpMinNum(), price));
}

void sendBatch()
{
    const Value counts = rt::record();
    Value price;
    for (const Piece& piece : GenPieceSltWindow::instance().selectVec()) {
        counts.set(piece->genId(), 1);
        price = addCost(*piece, price);
    }
    if (!counts.size()) return tell("genPieceSlt_sltBatCmp");
    GenPieceSltWindow::close();
    DoGenPieceAction::tryDoGenPieceBatCmp(counts, price);
}

void composeOne(const Piece& piece, const std::string& /*report*/)
{
    DoGenPieceAction::tryDoGenPieceCmp(piece->genId(), 1, addCost(*piece));
    Sections::clearSection(GenPieceDetail::NAME);
}

} // namespace

// --- What it shows

TopBarType::Word UGenPieceStore::getTopBarValue() const
{
    using Top = TopBarType;
    return Top::GAME_MONEY | Top::USER_MONEY | Top::FOOD | Top::SECOND_BAR | Top::BTN_SEARCH |
           (isSearching() ? Top::SEARCH_BAR : 0);
}

void UGenPieceStore::initEvtFun()
{
    CardShelf::initEvtFun();
    refreshOn(UGenPieceList::instance(), rt::handler(this, &UGenPieceStore::rebuild));
    const Value batch =
        QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("btn_batCompose"), "btn_batCompose", "btn_batCompose");
    TopBar::instance().rgstSecondBarBtnList(NAME, TopBar::getBarBtnListPm(batch),
                                            rt::handler(this, &UGenPieceStore::composeSeveral));
}

void UGenPieceStore::runCurModFun()
{
    if (rt::toInt(sectionSwitch()["type"]) != 0 || std::size_t(tabIndex()) >= std::size(tabs)) return;
    showTabs(tabNames(), isSearching() ? -1 : tabIndex(), UiBaseConfig::topY3());
    auto& grid = showGrid<GenPieceIconMultiGroup>(UiBaseConfig::topY4());
    if (isSearching()) {
        Pieces found = piecesOf();
        const std::string keyWord = textOrEmpty(sectionSwitch()["keyWord"]);
        std::erase_if(found, [&](const Piece& one) { return one->general()->name().find(keyWord) == keyWord.npos; });
        grid.resetGenPieceIconGroup(found);
        grid.setItemY(0);
        if (found.empty()) showEmptySign();
    } else {
        const Pieces pieces =
            piecesOf(GenPieceSltTerm::getQltLmtArea(tabs[tabIndex()].minQlt, tabs[tabIndex()].maxQlt));
        grid.resetGenPieceIconGroup(pieces);
        restoreScroll(0, tabIndex());
        if (pieces.empty()) showPrompt("genPieceStore_nullPrompt", rt::handler(&goRecruiting));
    }
    turnTabsBySwipe();
}

void UGenPieceStore::markCard(KivMltUiItem& cell) { markOwned(*CardGrid::cardOf<GenPieceCard>(cell)); }

// --- What the player does

void UGenPieceStore::onTab(int index)
{
    sectionSwitch().set("uiType", 0);
    CardShelf::onTab(index);
}

void UGenPieceStore::searchBarEvtCallBack(const Key& btnKey, const std::string& text)
{
    const bool searches = btnKey.text() == "search";
    if (!searches && !isSearching()) return;
    sectionSwitch().set("uiType", int(searches));
    if (searches) sectionSwitch().set("keyWord", text);
    rebuild();
}

void UGenPieceStore::onCard(const Value& item)
{
    Sections::show(GenPieceDetail::NAME, NAME,
                   GenPieceDetail::createNormalParam(item.as<GenPiece>(), rt::handler(&composeOne)));
}

void UGenPieceStore::composeSeveral()
{
    Pieces candidates = piecesOf();
    std::erase_if(candidates, [](const Piece& piece) { return shortfallOf(*piece) > superPiecesFor(*piece); });
    if (candidates.empty()) return tell("genPiece_piecesNotEnoughCmp");
    stamp();
    Sections::show(GenPieceSltWindow::NAME, NAME,
                   GenPieceSltWindow::createParam(candidates, int(candidates.size()), say("genPieceSlt_sltBatCmp"), "",
                                                  {}, rt::handler(&sendBatch), rt::handler(&GenPieceSltWindow::close),
                                                  rt::handler(&mayJoinBatch), GenPieceSltWindow::STYLE_CAN_SLT_ALL));
}

} // namespace game
