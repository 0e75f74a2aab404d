// The client's event bus and scheduler as scripts see them.
#pragma once

namespace game::script {

void openServices(); // enters "Notice" and "DelayCall" among the classes that scripts can name

} // namespace game::script
