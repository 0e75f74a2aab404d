// How many enemies the levels on foot hold: nobody can slay more in one.
#pragma once

namespace content {

int villageFoes();
int nightRaidFoes();

} // namespace content
