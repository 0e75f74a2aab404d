#include "sections/tgzgsjjt/TSRewardBaseItem.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "sections/prop/ObjIconDetail.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::pair<const char*, const char*> signs[]{
    {GRwdCost::ID_GAME_MONEY, "▽"}, {GRwdCost::ID_FOOD, "⊿"}, {GRwdCost::ID_USER_MONEY, "¤"}};
constexpr int sizeType = IconBase::SIZE_TYPE1;

} // namespace

TSRewardBaseItem::TSRewardBaseItem(int row, const ButtonBase::Handler& buy) : key_(rt::textOf("reward", row))
{
    buyBtn_->setType(1);
    buyBtn_->setBkWidth(width());
    buyBtn_->setLabel(row);
    buyBtn_->setMouseEvtFun(buy);
    buyBtn_->setClickEnabled(false);
    buyBtn_->setY(width() + Ui::verSpace1());
    addChild(buyBtn_.ref());
}

double TSRewardBaseItem::width() const { return Ui::iconSize(sizeType).width; }

void TSRewardBaseItem::refreshForGood(const rt::Key& costId, bool isCanSale, int index)
{
    goodIndex = index;
    box_->resetBtn(isCanSale ? QmBoxButton::CLOSED : QmBoxButton::OPENED);
    centreIn(*box_, {0, 0, width(), width()});
    showPrice(costId, isCanSale, true);
}

void TSRewardBaseItem::refreshForGid(const rt::Key& genId, const rt::Key& costId, bool isCanSale, int bought)
{
    curSaleNum = bought;
    const auto piece = genId ? GenPiece::getObject(NAME) : nullptr;
    if (piece) piece->resetGenPiece(genId, 1);
    piece_->resetGenPieceIcon(piece, sizeType);
    if (piece && piece->general()) piece_->setName(piece->general()->name());
    showPrice(costId, isCanSale && piece, false);
    onTap(*piece_, NAME, "genPiece_" + key_, [this] { showPiece(); });
}

void TSRewardBaseItem::showPrice(const rt::Key& costId, bool isCanSale, bool isBox)
{
    isBox ? piece_->removeFromParent() : box_->removeFromParent();
    addChild(isBox ? rt::Ref<rt::Node2D>(box_.ref()) : piece_.ref());
    buyBtn_->setText(refreshText(ConRwdListBase::instance().getRealRwdList(costId)));
    buyBtn_->setClickEnabled(isCanSale && !price().empty());
}

std::string TSRewardBaseItem::refreshText(const rt::Value& cost)
{
    std::string text;
    for (const rt::Value record : cost.items())
        for (const auto& [id, sign] : signs)
            if (record["id"] == id)
                text += rt::textOf(sign, ConResortUsrValue::getSortedNumTxt(rt::toInt(record["num"])), "  ");
    return text;
}

void TSRewardBaseItem::showPiece() const
{
    if (const auto piece = piece_->genPiece())
        ObjIconDetail::open(GRwdCost::addGenPieceToParam(piece->genId().text(), piece->num())[0], NAME);
}

} // namespace game
