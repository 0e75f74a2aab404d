#include "utils/Log.h"

namespace game {

void Log::save(std::string_view module, std::string_view text)
{
    if (!module.empty() && !text.empty()) rt::note(module, text);
}

} // namespace game
