// Builds the content folder of the game from its sources:
//
//     content_builder <sources> <schema> <recorded battles> <output> [font files…]
//
// JSON records become checked binary records, everything else is copied, and the output's catalogue lists it all. The
// schema comes along, so that tools can read further records that are written as JSON; and so does MPVersion, by which
// games know whether they can play together.
#include "ContentBuilder.h"

#include <cstdio>

int main(int count, char** arguments)
{
    if (count < 5) {
        std::fprintf(stderr, "usage: %s <sources> <schema> <recorded battles> <output> [font files...]\n",
                     arguments[0]);
        return 2;
    }
    try {
        ContentBuilder builder(arguments[1], arguments[2], arguments[4]);
        builder.AddSources();
        builder.AddBattleVersion(arguments[3]);
        for (int i = 5; i < count; ++i)
            builder.AddExtra("fonts", arguments[i], Catalogue::Kind::Bytes);
        builder.AddSchema();
        return builder.Finish() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
