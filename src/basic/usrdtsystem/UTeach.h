// The lessons for newcomers: groups of missions, "teach0" and on, and the scenes in which they are shown.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UTeach final : public UDtBase
{
public:
    static constexpr auto NAME = "UTeach";
    static UTeach& instance() { return rt::singleton<UTeach>(); }

    rt::Value getNowTeach() const; // null before the first lesson and after the last
    rt::Value getSceneIdCfg(const rt::Key& sceneId);

private:
    friend UTeach& rt::singleton<UTeach>();
    UTeach() = default;

    rt::Value scenes_; // read once
};

} // namespace game
