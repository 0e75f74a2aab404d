// The facts of the server on which the player is. Times are seconds since 1970.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConServerBase final : public ConTable<ConServerBase>
{
public:
    static constexpr ConAbout about{"ConServerBase"};

    // All are 0 while no server is chosen.
    int getSrvCreateTime() const;
    int getSrvRealCreateTime() const; // servers may count as if they had opened earlier
    int getSrvCloseTime() const;
    int getSrvTimeZone() const; // hours east of UTC

    // Whether the player was made on that server, or on one that was merged into it.
    bool isUidFromServer(std::string_view uid, std::string_view srvId) const;
    static bool isUidFromServer(const rt::Value& groups, std::string_view uid, std::string_view srvId);
};

} // namespace game
