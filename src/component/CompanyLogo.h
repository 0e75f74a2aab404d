// The splash: a picture over everything, with a line or two about what goes on, from the first moment until the login
// screen is there. It shows once a run.
#pragma once

#include "runtime/prelude.h"

namespace game {

class CompanyLogo
{
public:
    static void show();              // the channel's picture and texts, or the maker's own picture
    static void hide(int delay = 0); // fades out in so many milliseconds

    // A second line follows "&&". Texts of the channel, which change by themselves, soon take its place.
    static void showLoadingText(std::string_view text = "正在加载中...");
};

} // namespace game
