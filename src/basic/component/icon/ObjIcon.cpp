#include "basic/component/icon/ObjIcon.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/genpiece/GenPiece.h"

namespace game {

void ObjIcon::resetObjIcon(const rt::Value& record, int sizeType)
{
    record_ = record;
    const int type = rt::toInt(record["type"]);
    const rt::Key id(rt::toText(record["id"].orElse("")));
    prop_ = type == GRwdCost::TYPE_PROP ? Prop::getObject(NAME) : nullptr;
    if (prop_) prop_->resetProp(id, record);
    const auto piece = type == GRwdCost::TYPE_GEN_PIECE ? GenPiece::getObject(NAME) : nullptr;
    if (piece) piece->resetGenPiece(id, rt::toInt(record["num"]));
    resetGenPieceIcon(piece, sizeType);
    unsetCmpAni(); // these pieces are not in the player's store
    if (prop_ || piece || !id) return;

    const auto general = type == GRwdCost::TYPE_GENERAL ? General::ofId(id) : nullptr;
    if (general) general->resetGeneral(id, record["data"]); // with the name that he was given, or a king's face
    setIconImg(general ? general->iconUrl() : GRwdCost::getIconImgUrl(type, id.text()));
    setNumVisible(true);
    if (!general) return;
    setGenQlt(general->quality());
    setName(general->name());
}

void ObjIcon::setNumVisible(bool isVisible)
{
    isVisible&& rt::toNumber(record_["num"]) > 1 ? setNum(record_["num"]) : unsetNum();
}

rt::Ref<GenPieceIcon> ObjIcon::genPieceIcon() { return rt::Ref<GenPieceIcon>(genPiece() ? this : nullptr); }

} // namespace game
