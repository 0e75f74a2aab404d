// Takes the counts that only the server keeps.
#pragma once

#include "basic/net/LogicEditorBase.h"

namespace game {

class Logic212Editor final : public LogicEditorBase
{
public:
    bool exeCom(const rt::Key& area, const rt::Key& key, const rt::Value& value) override;
};

} // namespace game
