// For pictures that will be needed soon, while there is time: workers decode a file already, and the texture that is
// made of it later takes what they have.
#pragma once

#include "runtime/value/Bytes.h"

namespace rt {

void decodeAhead(ByteView file); // once the window is open
void endDecodingAhead();         // whatever nobody has taken goes

} // namespace rt
