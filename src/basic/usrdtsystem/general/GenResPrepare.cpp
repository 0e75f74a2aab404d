/*
 * Holds references to the icons of the player's generals in both worlds, by path. Initialisation
 * and each call of setGensRefreshed ask refreshSoon for prepare, which rebuilds the map from the
 * records.
 */
#include "basic/usrdtsystem/general/GenResPrepare.h"

#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/constdt/ConKingdomKey.h"
#include "utils/resource/Resources.h"
#include "utils/textures/Textures.h"
#include "utils/user/UserData.h"

namespace game {

GenResPrepare::GenResPrepare() = default;
GenResPrepare::~GenResPrepare() = default;

void GenResPrepare::initFun()
{
    DataBase::initFun();
    setGensRefreshed();
}

void GenResPrepare::disposeFun()
{
    icons_.clear();
    DataBase::disposeFun();
}

// Those of generals who have gone are let go.
void GenResPrepare::prepare()
{
    // The old references live on in "before" until the end, so an icon that is still wanted is
    // carried over and not loaded again.
    const auto before = std::exchange(icons_, {});
    for (const rt::Key& area : {UserData::pveKey(), UserData::pvpKey()}) {
        const rt::Value own = UGenList::instance().getOwnerObj(area, ConKingdomKey::getGenURKey(UserData::uid()));
        for (const auto& [key, general] : own.entries()) {
            const std::string path = ConGenBase::instance().getGenIconUrl(keyOf(general["id"]), general["cfg"]);
            // Generals with the same path share one entry. A path without data is left out and
            // tried again at the next run.
            if (const auto held = before.find(path); held != before.end())
                icons_.insert(*held);
            else if (!icons_.contains(path) && Resources::hasData(path))
                icons_[path] = Textures::getTextureByUrl(NAME, path);
        }
    }
}

} // namespace game
