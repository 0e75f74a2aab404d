// The buffs that a fighter is under (see core/Buffer.h). Each that comes or goes has his attributes worked out anew.
#pragma once

#include "runtime/value/Value.h"

namespace game::world {

class Buffer;
class SceneObject;

class Buffs
{
public:
    explicit Buffs(SceneObject& fighter);
    ~Buffs();

    const std::vector<rt::Ref<Buffer>>& buffers() const { return buffers_; }
    bool HasBuffer(std::string_view id) const;
    void AddBuffer(const rt::Ref<Buffer>& buffer);
    void AddBuffer(const rt::Value& record); // one made of this template, whose values are numbers

    void DelBuffer(const std::string& id, bool notice = false); // the first of that id
    void DelThisBuffer(rt::Ref<Buffer> buffer, bool notice);
    void DelAllBuffer(bool notice = true);
    void DelAllDebuffer();
    void DelBufferAttacker(const rt::Ref<SceneObject>& attacker);

    void endSoon();     // all of them, with the next step,
    void endNowIfDue(); // or at once after all

    void step();
    void giveShadowBack(); // which one of them has taken

private:
    void cover(Buffer& buffer);
    void show(Buffer& buffer);
    void tick(const rt::Ref<Buffer>& buffer);
    void changeLifeBy(const Buffer& buffer, double change);

    SceneObject& fighter_;
    std::vector<rt::Ref<Buffer>> buffers_;
    int delayDeleteAllBuffer_ = 0;
    bool restoreShadow_ = false;
};

} // namespace game::world
