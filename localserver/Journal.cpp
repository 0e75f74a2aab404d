#include "localserver/Journal.h"

namespace server {

void Journal::add(std::string_view what, rt::Value entry)
{
    if (!keeps_) return;
    entry.set("what", what);
    entries_.push(std::move(entry));
    if (entries_.size() > most) entries_ = entries_.slice(most / 2);
}

} // namespace server
