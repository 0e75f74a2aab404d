#include "basic/SectionRegister.h"

#include "core/Sections.h"

namespace game {

void SectionRegister::init()
{
    // One screen a line, with its header above: Sections::regist<Shop>();
}

} // namespace game
