// The strip over the map of the shared world: how its season stands, and then the rules of its wars.
#pragma once

#include "basic/component/bar/TipBar.h"

namespace game {

class TipManager
{
public:
    static TipManager& instance() { return rt::singleton<TipManager>(); }

    void show(rt::Sprite& container, double y);
    void hide();
    static std::vector<std::string> periodTips();

private:
    friend TipManager& rt::singleton<TipManager>();
    TipManager() = default;

    rt::Ref<TipBar> bar_;
};

} // namespace game
