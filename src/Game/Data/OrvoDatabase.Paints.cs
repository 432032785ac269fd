using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Data;

// The colours in which clothes and faces come, and those that the player may give them.
public partial class OrvoDatabase
{
    /// <summary>Newcomers wear one of the first so many pictures on their clothes.</summary>
    private const int PicturesToBeginWith = 14;

    private const string WearFile = "people/wear.json";

    /// <summary>How each item to wear is coloured. The workshop reads the shapes from the same file, and reports names that are unknown.</summary>
    private static readonly Lazy<Dictionary<string, WearColors>> Wear = new(static () => DataFile.Parse<Dictionary<string, WearColors>>(
        WearFile, File.ReadAllText(Path.Combine(ContentFolder.Path, WearFile)), DataFile.Format));

    [JsonInclude] private Dictionary<string, string> _faceColors = [];
    [JsonInclude] private Dictionary<PaintType, string[]> _skinTones = [];
    [JsonInclude] private Vector2 _glassLimits = new(0, 1);

    /// <summary>What newcomers may wear, by place: each text is one choice, and names the first two colours.</summary>
    [JsonInclude] private Dictionary<SkinPartType, string[]> _newcomerColors = [];

    /// <summary>Gives a newcomer's look a skin, colours and a picture of its own, so that the newcomers in a room don't all look the same.</summary>
    public void Vary(CharacterConfig look, Random dice)
    {
        var faces = GetCharacterCustomizationGroups(look.skinType, SkinPartType.Face).SelectMany(static group => group.items).ToArray();
        var skin = faces[dice.Next(faces.Length)].skinColors;
        look.SkinParts[(int)SkinPartType.Face].SkinColors = [.. skin];
        look.BodyColor = [.. skin];
        // Hair is coloured like the brows, or a little lighter.
        look.SkinParts[(int)SkinPartType.Hair].OpaqueColors[0] = Color.Lerp(skin[3], Color.Hex("B98550"), dice.NextSingle() * 0.35f);
        foreach (var (place, choices) in _newcomerColors)
            foreach (var (channel, color) in choices[dice.Next(choices.Length)].Split(' ').Index())
                look.SkinParts[(int)place].OpaqueColors[channel] = Color.Hex(color);
        look.SkinParts[(int)SkinPartType.Body].TextureIndex = dice.Next(PicturesToBeginWith);
    }

    /// <summary>Gives an item the colours in which it is sold, and those that the player may change.</summary>
    /// <param name="name">What the files call it: "Shirt/3", or "Hair/Default" for the stock item of a place.</param>
    private CustomizationItem Paint(CustomizationItem item, SkinType skin, string name)
    {
        if (item.skinPartType == SkinPartType.Face)
        {
            item.skinColors = Colors(Find(_faceColors) ?? "");
            item.skinPaintTypeSettings = [.. _skinTones.Select(static tones => new PaintTypeSettings
            {
                paintType = tones.Key,
                materialType = MaterialType.Skin,
                skinColorPresets = [.. tones.Value.Select(Color.Hex).Select(static tone => new ColorPreset { targetColor = tone, displayColor = tone })],
            })];
        }
        if (Find(Wear.Value) is not { } wear) return item;
        (item.defaultOpaqueColors, item.defaultTransparentColors) = (Colors(wear.Colors), Colors(wear.Glass));
        var paints = wear.Paints.Split('/');
        item.opaquePaintTypeSettings = [.. paints[0].Select(static letter =>
            new PaintTypeSettings { paintType = Channel(letter), materialType = MaterialType.Opaque })];
        item.transparentPaintTypeSettings = [.. (paints.ElementAtOrDefault(1) ?? "").Select(letter =>
            new PaintTypeSettings(_glassLimits) { paintType = Channel(letter), materialType = MaterialType.Transparent })];
        if (paints.Length > 2)
            item.texturePaintTypeSettings = [new() { paintType = PaintType.Texture, materialType = MaterialType.Texture, atlas = paints[2] }];
        return item;

        T? Find<T>(Dictionary<string, T> table) where T : class => table.GetValueOrDefault($"{skin}/{name}") ?? table.GetValueOrDefault(name);
        static PaintType Channel(char letter) => (PaintType)("RGBA".IndexOf(letter) + 1);

        // Always four colours; those that nobody named are white.
        static Color[] Colors(string named)
        {
            var colors = named.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Color.Hex).ToArray();
            return [.. colors, .. Enumerable.Repeat(Color.White, 4 - colors.Length)];
        }
    }
}
