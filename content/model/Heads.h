// Heads: the face of a portrait on a skull in the round, with its hair, and what is worn on them.
#pragma once

#include "content/art/Looks.h"
#include "content/model/Human.h"

namespace content::model {

enum class Detail
{
    near,
    crowd // for those of whom there are many at a time
};
void addHead(Person& person, const art::Sitter& sitter, const art::Color& skin, Detail detail = Detail::near);

} // namespace content::model
