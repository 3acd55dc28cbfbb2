/*
 * Builds the recurring pieces of the interface from pictures, sheets and words. FindPicture and
 * PlaySound reach assets and sounds through the services of whatever scene object is at hand. The
 * larger parts are put together from the smaller: chips and bars from sheets, a word button from a
 * plate button whose "Content" it fills.
 */
#include "look/parts/HudParts.h"

#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/layout/RowLayout.h"
#include "engine/sound/SoundEffectsManager.h"
#include "engine/ui/Build.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/instances/ItemInstances.h"

PicturePtr FindPicture(const SceneObject& near, std::string_view address)
{
    return near.Services().Get<Assets>().Get<Picture>(address);
}

// Null if there is no such picture, and the picture unchanged if it has no team mask.
PicturePtr FindPicture(const SceneObject& near, std::string_view address, const Color& owner)
{
    PicturePtr picture = FindPicture(near, address);
    if (!picture)
        return nullptr;
    const PicturePtr& mask = picture->Details().TeamMask;
    return mask ? Picture::Tinted(picture, mask, owner) : picture;
}

std::string NameOf(const QvSim::IDataInstance& kind)
{
    const auto* item = dynamic_cast<const IItemInstance*>(&kind); // in tests and tools it may be none
    // The resource id stands in both for kinds that aren't items and for items with an empty name.
    return item && !item->ItemDef.ItemName.empty() ? item->ItemDef.ItemName : kind.ResourceId;
}

// The object only lends its services; where it stands has no effect on the sound.
void PlaySound(const SceneObject& near, std::string_view name)
{
    const auto clip = near.Services().Get<Assets>().Get<AudioClip>("Sounds/" + std::string(name));
    near.Services().Get<SoundEffectsManager>().PlayOneShot({.AudioClip = clip, .SpatialBlend = 0}, {});
}

Image& AddPicture(SceneObject& parent, std::string name, PicturePtr picture, Vector2 size)
{
    Image& image = AddImage(parent, std::move(name), std::move(picture), size);
    // Otherwise a picture lying on a button would catch the press meant for the button.
    image.TakesHits = false;
    return image;
}

Image& AddPicture(SceneObject& parent, std::string name, std::string_view address, Vector2 size)
{
    return AddPicture(parent, std::move(name), FindPicture(parent, address), size);
}

Image& AddSheet(SceneObject& parent, std::string name, std::string_view address)
{
    // The size is only a start, as Fill then ties the sheet to its parent.
    Image& image = AddPicture(parent, std::move(name), address, {100, 100});
    image.KeepsAspect = false;
    image.Rect().Fill();
    return image;
}

Text& AddWords(SceneObject& parent, std::string name, std::string text, float size, const Color& color)
{
    Text& words = AddText(parent, std::move(name), std::move(text), size);
    words.Style.Color = color;
    words.Style.Bold = true;
    words.Style.Alignment = TextAlignment::Center;
    // Long words get smaller rather than run over; a caller that wants them to break into lines
    // turns this off, as the loot cards do.
    words.Shrinks = true;
    return words;
}

Text& AddPriceChip(SceneObject& card, int energy)
{
    SceneObject& chip = card.AddChild("Price");
    chip.Rect()->Place(Anchor::Lower, {0, 0}, {92, 38});
    AddSheet(chip, "Sheet", "Pictures/panels/chip");
    AddPicture(chip, "Energy", "Pictures/hud/energy", {}).Rect().Place(Anchor::Left, {8, 0}, {26, 26});
    Text& amount = AddWords(chip, "Amount", std::to_string(energy), 26);
    amount.Rect().Fill(32, 10, 0, 0);
    return amount;
}

Image& AddCardBar(SceneObject& card)
{
    SceneObject& object = card.AddChild("Progress");
    object.Rect()->Place(Anchor::Lower, {0, 42}, {78, 14});
    AddSheet(object, "Back", "Pictures/panels/health_back");
    Image& bar = AddSheet(object, "Bar", "Pictures/panels/health_fill");
    // Inset by 3 on each side, so the back shows as a rim around the bar.
    bar.Rect().Fill(3);
    bar.Tint = Color::Hex(0x6fd08c);
    bar.Fill = Image::Filling::Along;
    return bar;
}

Button& AddPlateButton(SceneObject& parent, std::string name, const std::string& plate, std::function<void()> onPress)
{
    SceneObject& made = parent.AddChild(std::move(name), [&](SceneObject& object) {
        object.Rect()->SetSizeDelta({HudLook::Thumb, HudLook::Thumb});
        SceneObject& content = object.AddChild("Content");
        content.Rect()->Fill(12, 12, 16, 8);
        Button& button = object.Add<Button>();
        // Added directly and not through AddPicture, which would turn off its hits, and the button
        // is pressed by them.
        button.DrawnFace = &object.Add<Image>();
        button.Content = &content;
        const std::string address = "Pictures/panels/" + plate;
        // A plate needs a second picture with "_pressed" after its name: "button_red" also asks
        // for "button_red_pressed". The picture for the off state is the same for all plates.
        button.Pictures = {FindPicture(parent, address), FindPicture(parent, address + "_pressed"),
                           FindPicture(parent, "Pictures/panels/button_off")};
        // The click is subscribed ahead of the caller's action. The lambda refers to the object
        // that carries the button, so the reference holds as long as the button does.
        button.OnPress.Subscribe([&object] { PlaySound(object, "click"); });
        // An empty function is left out, since calling one throws std::bad_function_call.
        if (onPress)
            button.OnPress.Subscribe(std::move(onPress));
    });
    return *made.Get<Button>();
}

Button& AddWordButton(SceneObject& parent, std::string name, const std::string& plate, std::string text,
                      std::string_view address, std::function<void()> onPress)
{
    Button& button = AddPlateButton(parent, std::move(name), plate, std::move(onPress));
    // Widens the square that AddPlateButton made; the height stays at the least size for a thumb.
    button.Rect().SetSizeDelta({260, HudLook::Thumb});
    // The name has to match the one given in AddPlateButton, since the result is used without a
    // check.
    SceneObject& content = *button.Object().Find("Content");
    RowLayout& row = content.Add<RowLayout>();
    row.Spacing = 10;
    row.Align = Anchor::Center;
    // Added before the words, because the row sets its children in order.
    if (!address.empty())
        AddPicture(content, "Picture", address, {44, 44});
    // Dark words for the yellow plate and light ones for any other; the name is compared exactly,
    // so a new pale plate needs its own case here.
    AddWords(content, "Text", std::move(text), 30, plate == "button_yellow" ? HudLook::Ink : HudLook::Paper);
    return button;
}
