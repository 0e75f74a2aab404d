// Why the server has said no. It has words only.
#include "content/features/features.h"

namespace content {

extern const Feature refusals;
const Feature refusals{.name = "refusals"};

} // namespace content
