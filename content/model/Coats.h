// Paint for figures: cloth with folds, rows of armour plates, leather, hair and faces, each with an inked edge.
#pragma once

#include "content/art/Palette.h"
#include "content/model/Sculpture.h"

namespace content::model {

struct Cloth
{
    art::Color color;
    int folds = 7;
    art::Color hem = {0, 0, 0, 0}; // a band along the lower edge
    double hemWidth = 3;
    double collar = 0; // the same band along the upper edge
};
Coat cloth(std::string name, const Cloth& kind);

struct Plates
{
    art::Color color, lace; // the plates, and what ties them together
    double width = 6, height = 8;
    art::Color edge = art::palette::gold; // a border around the whole
    double edgeWidth = 2;
};
Coat plates(std::string name, const Plates& kind);

// One colour with a line along its upper and lower edge.
Coat plain(std::string name, const art::Color& color, const art::Color& edge = {0, 0, 0, 0}, double width = 1.6);

Coat hair(std::string name, const art::Color& color = art::rgb(0x2A2226));

struct Face
{
    art::Color skin = art::rgb(0xE3B58C);
    double moustache = 0; // 0 none
};
Coat face(std::string name, const Face& kind); // of somebody small; Heads.h has those that are seen near

} // namespace content::model
