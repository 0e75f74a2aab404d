// Keeps the steps of all stories, which BINstoryListMerge gives, and knows the choices that they offer.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINstoryListMerge.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConStoryBase final : public ConTable<ConStoryBase>
{
public:
    static constexpr ConAbout about{"ConStoryBase", {"storyListMerge", &BINstoryListMerge::reset, false, true}};

    // {selItem: texts, selItemId: their ids, minSelNum, maxSelNum, autoWrap}
    rt::Value getStOpts(const rt::Key& optionId) const { return ConPart{"selItemInfo"}(optionId); }
};

} // namespace game
