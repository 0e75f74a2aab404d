// The developers' lines of Log on the screen, above everything else. Nothing shows it unless somebody calls init.
#pragma once

#include "runtime/prelude.h"

namespace game {

class LogView
{
public:
    static void init(int width, int height); // switches Log::run on
    static void print(std::string_view module, std::string_view text, std::uint32_t color);
    static void hide();
    static void setSize(int width, int height);
    static void setPos(double x, double y);
};

} // namespace game
