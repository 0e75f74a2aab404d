// How many pieces make a general.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConGenPieceBase final : public ConTable<ConGenPieceBase>
{
    static constexpr ConPart settings{"basicPub", "genPiece"};

public:
    static constexpr ConAbout about{"ConGenPieceBase"};

    rt::Value getGenPieceBasicCfg() const { return settings(); }
    rt::Value getGenPieceBasicKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings(key).orElse(otherwise);
    }
    int getCmpOwnGenPveCityLmt() const { return rt::toInt(settings("cmpOwnGenPveCityLmt").orElse(20)); }

    // --- By quality
    rt::Value getCmpQltCostPieceNumArr() const { return settings("cmpQltCostPieceNumArr"); }
    int getCmpPieceMinNum(int quality) const { return settings.integer("cmpQltCostPieceNumArr", quality); }
    rt::Value getSuperPiecePropIdArr() const { return settings("superPiecePropIdArr"); }
    std::string getSuperPiecePropId(int quality) const // the item that stands for any general's piece
    {
        return settings.text("superPiecePropIdArr", quality);
    }

    // --- Of one general
    int getGenPieceCmpMinNum(const rt::Key& genId) const;
    rt::Value getCmpGenPieceCost(const rt::Key& genId, int genNum = 1) const; // a list of GRwdCost
};

} // namespace game
