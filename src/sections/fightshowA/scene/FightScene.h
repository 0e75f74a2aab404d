// The battlefield around the fighters. Its file is that of a SceneBae, whose models move with the fight's clock; beside
// what FightShowUi reads, a model's item may say:
//
//     action    what it plays, if not "ready"
//     blend     its edges are soft
//     win       1: it is there only after a victory; 0: only after a defeat
#pragma once

#include "basic/fight/SceneBae.h"

namespace game {

class FightScene final : public SceneBae
{
public:
    void init(const rt::Value& url, const rt::Ref<rt::scene::View>& view) override;
    void dispose() override;
    void update() const;
    void showOver(bool win) const;

    const rt::Value& totalData() const { return sceneData; }

private:
    std::vector<rt::Value> items_; // of the models
};

} // namespace game
