/*
 * Makes tinted and rimmed pictures at the first request and keeps them by their source.
 */
#include "engine/draw/TintBlock.h"

const PicturePtr& TintBlock::Apply(const PicturePtr& picture)
{
    if (!picture || (!picture->Details().PlayerMask && !picture->Details().TeamMask))
        return picture;
    // References into this map survive later insertions, so they can be returned.
    PicturePtr& tinted = _tinted[picture];
    if (!tinted) {
        tinted = picture;
        if (picture->Details().PlayerMask)
            tinted = Picture::Tinted(tinted, picture->Details().PlayerMask, Player);
        if (picture->Details().TeamMask) // lies over it
            tinted = Picture::Tinted(tinted, picture->Details().TeamMask, Team);
    }
    return tinted;
}

const PicturePtr& TintBlock::ApplyWithRim(const PicturePtr& picture)
{
    if (!picture)
        return picture;
    // The rim's colour is not part of the key: changing it later leaves pictures that are already
    // rimmed as they are.
    PicturePtr& rimmed = _rimmed[picture];
    if (!rimmed)
        rimmed = Picture::Outlined(Apply(picture), Rim);
    return rimmed;
}
