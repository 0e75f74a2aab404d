// The model of anybody who has a portrait, on the skeleton that all people share.
#pragma once

#include "content/art/Looks.h"
#include "content/model/Sculpture.h"

namespace content::model {

// Of his looks it takes what shows from afar: build, dress, colours, beard, and the kind of his headgear.
Sculpture::Result figureOf(std::string name, const art::Sitter& sitter);

} // namespace content::model
