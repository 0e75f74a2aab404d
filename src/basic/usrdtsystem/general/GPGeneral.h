// A general of another player, from the record that the server has sent. He belongs to no area, so no store knows of
// him; his assistants come with him, and count for his attributes as they do at home.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

struct GPGeneral
{
    static constexpr auto ASSISTANTS = "asstObjs"; // in his view's record

    static rt::Ref<General> resetGPGeneral(const rt::Key& id, const rt::Value& record, const rt::Key& genKey,
                                           const rt::Key& module, const rt::Value& asstObjs)
    {
        const rt::Value own = record.isRecord() ? rt::deepCopy(record) : rt::record();
        own.set(ASSISTANTS, asstObjs);
        const auto view = General::getObject(module);
        view->resetGeneral(id, own, genKey);
        return view;
    }
};

} // namespace game
