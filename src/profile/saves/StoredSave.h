#pragma once
#include "schema/save_forms.h"

// A save as its file holds it: one record, with a checksum of all its other bytes.
struct StoredSave {
    static constexpr int CompatibilityVersion = 2; // older ones can't be read

    // From what is of no use to what can be relied on.
    enum class Condition {
        Missing,
        Closed,     // there is one, but it can't be opened or read: another time it may be whole
        Unreadable, // foreign, too old, or so damaged that nothing can be taken from it
        Damaged,    // it can be read, but some of it may be wrong or gone
        Unchecked,  // from before there were checksums
        Sound,
    };

    Condition State = Condition::Missing;
    Data::LocalSaveDataT Record;
    Data::Bytes Bytes;                // the file, to be copied as it is
    bool HoldsMoreThanWeKnow = false; // a newer version has written it

    std::size_t CountItems() const;
};

// Nobody has to doubt the record that comes out, damaged or not: kinds are known, and numbers lie where the game can
// reckon with them.
StoredSave ReadSave(Data::Bytes bytes);

Data::Bytes WriteSave(Data::LocalSaveDataT& save); // makes room for a checksum in the record
void Seal(Data::Bytes& file);                      // renews the checksum that a file has room for
