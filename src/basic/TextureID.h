// The image plans that many widgets share, by name. All of them can be redirected in one place:
//
//     QmImage::getQmImage(TextureID::Line_H1(), NAME);
#pragma once

#include "runtime/value/Value.h"

namespace game {

class TextureID
{
public:
#define ID(name)                                                                                                       \
    static std::string name() { return getLanguage(#name); }
#include "basic/TextureID.inc"

    static void setData(const rt::Value& plans);         // {name: plan}, also of further names
    static std::string getLanguage(const rt::Key& name); // the plan; "" when there is no such name
};

} // namespace game
