// The base of those who take the server's pushes: one object for each push number.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct PushedPair
{
    rt::Key key;
    rt::Value value;
};

class LogicEditorBase : public rt::Counted
{
public:
    virtual void exeComPre(const rt::Key& /*area*/, const std::vector<PushedPair>& /*pairs*/) {}

    // False: not now. Then the pair is offered again, some seconds later, until it is taken.
    virtual bool exeCom(const rt::Key& /*area*/, const rt::Key& /*key*/, const rt::Value& /*value*/) { return true; }

    virtual void exeComPost(const rt::Key& /*area*/, const std::vector<PushedPair>& /*left*/) {}
};

} // namespace game
