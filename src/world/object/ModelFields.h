// What levels and fights keep on a model for themselves. The model only stores it; what its descriptor says too is set
// anew with every load.
#pragma once

#include <string>

namespace game::world {

struct ModelFields
{
    // --- Who it is
    std::string roleid = "-1"; // which of the player's heroes; "-1": none of them
    std::string gid;           // the general whom it shows
    std::string censusId;      // under which a level counts its deaths
    int statistical = 0;
    int smallMapShowType = 0;
    bool showMoveDir = false; // an arrow shows the player where to go

    // --- In a fight
    int aiValid = 1;                    // others' minds reckon with it
    int element = 0, elementImmune = 0; // in bits: the elements that it has, and those that do it no harm
    int remote = -1, canXuLi = -1;      // of the descriptor: it strikes from afar; it charges its attacks
    int allowWuShuang = 0, mustDropProp = 0;
    double boundRadius = 50; // by which others keep their distance
    std::string handBeam;
    int beamTime = 0;
    bool isstop = false;

    // --- How it is seen and heard
    bool cameraEffectEnable = true; // its actions may shake and move the camera
    bool allowParticle = true;      // and let effects play on it
    int isShowAll = -1;             // for the particles of its body, as SuperParticle has it
    int soundIndex = -1;            // which of an action's sounds it made last
    double textureScale = 1;        // of the descriptor
    bool masterCache = false;
};

} // namespace game::world
