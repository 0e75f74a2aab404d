/*
 * Names and pictures a good, its row's name and iconUrl coming before those of the thing it sells.
 */
#include "basic/usrdtsystem/gcondt/ConGoodBase.h"

#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/GRwdCost.h"

namespace game {

std::string ConGoodBase::getGoodName(const rt::Key& goodId) const
{
    const rules::Offer offer = getOffer(goodId);
    return rt::toText(offer.row["name"].orFalsy(GRwdCost::getTypeIdName(offer.type, offer.thing)));
}

std::string ConGoodBase::getGoodIconUrl(const rt::Key& goodId) const
{
    const rules::Offer offer = getOffer(goodId);
    // Without this a missing row would still get a path, built from an empty iconId.
    if (offer.row.isNull()) return {};
    if (offer.row["iconUrl"].truthy()) return rt::toText(offer.row["iconUrl"]);
    // Items and general pieces show their own icon, so an iconId in such a row goes unused.
    if (offer.type == GRwdCost::TYPE_PROP || offer.type == GRwdCost::TYPE_GEN_PIECE)
        return GRwdCost::getIconImgUrl(offer.type, offer.thing);
    return LocalResPath::getGoodIconPath(textOrEmpty(offer.row["iconId"]));
}

} // namespace game
