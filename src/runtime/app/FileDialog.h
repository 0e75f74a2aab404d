// The desktop's own dialog for choosing a picture file: that of its portal, or else zenity's.
#pragma once

#include "runtime/app/Device.h"

#include <stop_token>

namespace rt {

struct FileDialog
{
    static bool mayExist(); // whether a portal answers shows only when it is asked

    // Blocks until the player has answered or it is stopped, so it belongs on a thread of its own.
    static ChosenPicture choosePicture(const std::string& title, const std::stop_token& stop);
};

} // namespace rt
