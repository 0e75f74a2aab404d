// The files of the effect that is being loaded, on their way from the loader to the parser: its description under
// "NAME.awp", and by their paths bytes, decoded pictures and atlas tables.
#pragma once

#include "runtime/value/Value.h"

namespace game::particle {

class ParticleResource
{
public:
    static void addParticleResourceData(const std::string& key, const rt::Value& data);
    static rt::Value getParticleResourceData(const std::string& key); // null when it is not there
    static void deleteParticleResourceData(const std::string& key);
};

} // namespace game::particle
