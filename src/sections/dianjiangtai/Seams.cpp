#include "basic/component/ftTeam/DragFtTeams.h"
#include "core/Sections.h"
#include "sections/Screens.h"

namespace game {

namespace {

rt::Ref<rt::Sprite> topContainer() { return Sections::getSecContian(SectionType::TOP).topSprite; }

} // namespace

void fillRosterSeams() { DragFtTeams::topContainer = rt::handler(&topContainer); }

} // namespace game
