// The base of the sides of a general. Each belongs to one view and reads that view's present record.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/records/GeneralRecord.h"

namespace game {

class General;

class GenExtBase
{
public:
    explicit GenExtBase(General& general) : general_(general) {}
    GenExtBase(const GenExtBase&) = delete;

    General& curGen() const { return general_; }
    const rules::GeneralRecord& genObj() const;
    rt::Value genCfg() const;

protected:
    static std::int64_t now();

private:
    General& general_;
};

} // namespace game
