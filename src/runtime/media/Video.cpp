#include "runtime/media/Video.h"

#include "runtime/app/App.h"

namespace rt {

const Key Video::ended{"ended"};

void Video::play(const File&, const Rect&)
{
    close();
    // A frame later, not in the next turn: whoever repeats a video would otherwise keep the loop from resting.
    timer_ = App::instance().after(1000 / App::instance().frameRate(), handler(this, &Video::end));
}

void Video::close() { App::instance().cancel(std::exchange(timer_, 0)); }

void Video::end()
{
    timer_ = 0;
    dispatchEvent(ended, "not supported");
}

} // namespace rt
