/*
 * Keeps a set of colour controls in step with one wardrobe part and sends the player's choices
 * back to it. Make builds the controls once; after that Edit must be called whenever the part or
 * its colours change. Edit relists the squares only if the channels differ, then runs ShowChosen,
 * which also runs when the player picks a square. Picker, cloner, opacity slider and tones all end
 * in Mix, while pictures go to the part's Print. The colours themselves live in the part and are
 * read from it at each refresh.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Tools;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;
using static Orvo.Game.Data.OrvoDatabase;
using PaintType = Orvo.Game.Data.OrvoDatabase.PaintType;

namespace Orvo.Game.People.Fitting;

/// <summary>
/// Paints what the avatar wears. Each colour of an item has a square; below them stands what changes the chosen one: a mixer for cloth and glass,
/// ready tones for skin, pictures for prints. If the garage lacks the tool for it, there is only a button that leads to buying it.
/// </summary>
public sealed class ColorCustomization : Component
{
    private const float PickerHeight = 230, ToneSide = 66, PictureSide = 62;

    private ToggleGroup swatches = null!, tones = null!, pictures = null!;
    private ColorPicker picker = null!;
    private ColorCloner cloner = null!;
    private Slider opacity = null!;
    private Button locked = null!;
    private SkinPartCustomizationBehavior? edited;
    /// <summary>
    /// Channels in the order of the squares, so that the index of a square is also the index of its
    /// channel. It keeps the last list while the controls are hidden.
    /// </summary>
    private IReadOnlyList<PaintTypeSettings> shown = [];
    private string atlas = "";

    /// <summary>
    /// A group without a choice counts as its first square; null comes back only when no channel
    /// has been listed yet.
    /// </summary>
    private PaintTypeSettings? Chosen => shown.ElementAtOrDefault(Math.Max(0, swatches.Value));

    public static ColorCustomization Make()
    {
        var column = Column(14, name: "Colors");
        var made = column.Object.Add<ColorCustomization>();
        column.Holds(
            made.swatches = Row(8, name: "Swatches").OneOf(_ => made.ShowChosen()),
            made.picker = ColorPicker(Color.White, made.Mix, "colorSlider").Height(PickerHeight),
            made.opacity = Slider(0, 1, 1, share => made.Mix(made.picker.Value.WithAlpha(share)), name: "opacity"),
            made.cloner = ColorCloner.Make(Color.White),
            made.tones = Wrap(8, name: "Tones").OneOf(made.TakeTone),
            made.pictures = Wrap(6, name: "Pictures").OneOf(made.TakePicture),
            made.locked = Button(" ", made.GetTool, "paintTool"));
        // The cloner is given opaque colours, so the alpha is taken from the picker: with the
        // picker at 0.4, a cloned red is painted at 0.4.
        made.cloner.ColorChanged += color => made.Mix(color.WithAlpha(made.picker.Value.A));
        return made;
    }

    /// <summary>Shows the colours of what is tried now. Null, or an item that can't be painted, hides them all.</summary>
    internal void Edit(SkinPartCustomizationBehavior? part)
    {
        edited = part;
        var channels = part?.Channels ?? [];
        Object.Active = channels.Count > 0;
        if (channels.Count == 0) return;
        // Equal channels keep their squares, and with them the player's choice, so a refresh after
        // painting does not jump back to the first colour.
        if (!channels.SequenceEqual(shown)) List(channels);
        // The squares of the last item are there until the end of the frame.
        foreach (var (channel, square) in shown.Zip(swatches.Transform.Children.TakeLast(shown.Count)))
            if (channel.paintType != PaintType.Texture) square.Children[^1].Object.Get<Image>()!.Color = Display(channel, part!.ColorOf(channel)).WithAlpha(1);
        ShowChosen();
    }

    private void List(IReadOnlyList<PaintTypeSettings> channels)
    {
        shown = channels;
        // Going from three channels to two leaves five children for this frame, of which Edit
        // takes the last two.
        swatches.Object.DestroyChildren();
        foreach (var channel in channels)
            swatches.Holds(ChoiceCard(name: $"{channel.materialType} {channel.paintType}", padding: 8).Size(Theme.Touch, Theme.Touch)
                .Holds(channel.paintType == PaintType.Texture
                    ? Picture(Pictures(channel.atlas).FirstOrDefault(), 48, 48)
                    : Shape(Color.White, 6, "swatch").Grow()));
        // Chosen silently, because Edit itself calls ShowChosen once the squares have their
        // colours.
        swatches.SetSilently(0);
        swatches.Object.Active = channels.Count > 1;
    }

    private void ShowChosen()
    {
        if (edited is not { } part || Chosen is not { } channel) return;
        var (isLocked, hasTones) = (part.MissingTool is not null, channel.skinColorPresets.Count > 0);
        var isPicture = channel.paintType == PaintType.Texture;
        locked.Object.Active = isLocked;
        // The text names the tool as one for colours: the item itself can be bought without it.
        if (part.MissingTool is { } tool) locked.Text = GarageExtensionsController.AskFor(tool, "toolForColors");
        // A missing tool hides every editor. Otherwise a channel gets the mixer only if it has
        // neither pictures nor ready tones.
        picker.Object.Active = cloner.Object.Active = !isLocked && !isPicture && !hasTones;
        opacity.Object.Active = !isLocked && channel.hasAlpha;
        tones.Object.Active = !isLocked && hasTones;
        pictures.Object.Active = !isLocked && isPicture;
        if (isPicture)
        {
            ListPictures(channel.atlas);
            pictures.SetSilently(part.Texture);
            return;
        }
        var color = part.ColorOf(channel);
        if (hasTones)
        {
            tones.Object.DestroyChildren();
            foreach (var tone in channel.skinColorPresets)
                tones.Holds(ChoiceCard(name: $"Tone {tone.displayColor.ToHex()}", padding: 7).Size(ToneSide, ToneSide)
                    .Holds(Shape(tone.displayColor, 6, "tone").Grow()));
            // A colour that equals no tone gives -1, which leaves all tones unchosen.
            tones.SetSilently(channel.skinColorPresets.FindIndex(tone => tone.targetColor == color));
        }
        // The picker is filled even while tones hide it, since the opacity slider takes its base
        // colour from it.
        picker.SetSilently(color);
        cloner.SetColor(color.WithAlpha(1));
        (opacity.Min, opacity.Max) = (channel.MinAlpha, channel.MaxAlpha);
        opacity.SetSilently(color.A);
    }

    private void ListPictures(string wanted)
    {
        // ShowChosen runs on every refresh, so the pictures are rebuilt only when the atlas
        // changes.
        if (atlas == wanted) return;
        atlas = wanted;
        pictures.Object.DestroyChildren();
        foreach (var (number, picture) in Pictures(wanted).Index())
            pictures.Holds(ChoiceCard(name: $"Texture {number}", padding: 4).Size(PictureSide, PictureSide)
                .Holds(Picture(picture, PictureSide - 8, PictureSide - 8)));
    }

    private void Mix(Color color)
    {
        if (Chosen is { } channel) edited?.Paint(channel, color);
    }

    private void TakeTone(int tone)
    {
        // What is painted is the tone's targetColor, not the displayColor seen on its square.
        if (tone >= 0 && Chosen is { } channel) Mix(channel.skinColorPresets[tone].targetColor);
    }

    private void TakePicture(int picture)
    {
        // The index follows the order in which Pictures returns the sprites, so both must stay the
        // same.
        if (picture >= 0) edited?.Print(picture);
    }

    private void GetTool()
    {
        if (edited?.MissingTool is { } tool) UiController.instance!.SorryNoExtension(tool);
    }

    /// <summary>
    /// Turns a painted colour back into the one shown for its tone; a colour without a matching
    /// tone is shown as it is.
    /// </summary>
    private static Color Display(PaintTypeSettings channel, Color color) =>
        channel.skinColorPresets.Find(tone => tone.targetColor == color)?.displayColor ?? color;

    private static IEnumerable<Sprite> Pictures(string atlas) => Assets.LoadAll<Sprite>("Textures/PaintAtlases/" + atlas);
}
