// The parser of roles whose body is an effect: it has the effect loaded, and reports whether or not that went well.
#pragma once

#include "utils/Log.h"
#include "world/effect/BaseParticle.h"
#include "world/manager/data/ParticleData.h"
#include "world/manager/parser/Parser.h"

namespace game::world {

class AWPParser final : public Parser
{
public:
    using Parser::Parser;

    void Parse() override
    {
        const auto effect = ParticleData::effectOf(descriptor_);
        if (!effect) return LoadParticleOk({});
        Log::print("AWPParser", "prop粒子解析 " + effect->name);
        ParticlePreloader::loadsEnded().add(rt::handler(this, &AWPParser::Parse)); // else all roles would wait for ever
        BaseParticle::preloadParticle({.names = {effect->name},
                                       .callBackID = "AWPParser_" + effect->name,
                                       .callBack = rt::handler(this, &AWPParser::LoadParticleOk),
                                       .urls = {effect->path}});
    }

private:
    void LoadParticleOk(const std::string& callBackID)
    {
        Log::print("AWPParser", "LoadParticleOk() 回调了 " + callBackID);
        const auto record = rt::make<ParticleData>();
        record->totalData = descriptor_;
        complete(record);
    }
};

} // namespace game::world
