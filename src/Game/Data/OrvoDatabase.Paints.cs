using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Data;

// The colours in which clothes and faces come, and those that the player may give them.
public partial class OrvoDatabase
{
    private const int PicturesToBeginWith = 14;

    // Four colours a text, an item a text: see colors.json.
    [JsonInclude] private Dictionary<string, string[]> _clothesColors = [];
    [JsonInclude] private Dictionary<string, string[]> _glassColors = [];
    [JsonInclude] private Dictionary<string, string[]> _faceColors = [];

    // What the player may paint on them: see paints.json.
    [JsonInclude] private Dictionary<string, string[]> _clothesPaints = [];
    [JsonInclude] private Dictionary<PaintType, string[]> _skinTones = [];
    [JsonInclude] private Vector2 _glassLimits = new(0, 1);

    /// <summary>The first two colours of what newcomers wear, by place.</summary>
    [JsonInclude] private Dictionary<SkinPartType, string[]> _newcomerColors = [];

    /// <summary>Gives a newcomer's look a skin, colours and a picture of its own: a room full of newcomers is no row of twins.</summary>
    public void Vary(CharacterConfig look, Random dice)
    {
        var faces = GetCharacterCustomizationGroups(look.skinType, SkinPartType.Face).SelectMany(static group => group.items).ToArray();
        var skin = faces[dice.Next(faces.Length)].skinColors;
        look.SkinParts[(int)SkinPartType.Face].SkinColors = [.. skin];
        look.BodyColor = [.. skin];
        // Hair goes with the brows.
        look.SkinParts[(int)SkinPartType.Hair].OpaqueColors[0] = Color.Lerp(skin[3], Color.Hex("B98550"), dice.NextSingle() * 0.35f);
        foreach (var (place, choices) in _newcomerColors)
            foreach (var (channel, color) in choices[dice.Next(choices.Length)].Split(' ').Index())
                look.SkinParts[(int)place].OpaqueColors[channel] = Color.Hex(color);
        look.SkinParts[(int)SkinPartType.Body].TextureIndex = dice.Next(PicturesToBeginWith);
    }

    /// <summary>Gives an item the colours in which it is sold, and those that the player may change.</summary>
    private CustomizationItem Paint(CustomizationItem item, SkinType skin, string name, int number)
    {
        item.defaultOpaqueColors = Colors(_clothesColors) ?? item.defaultOpaqueColors;
        item.defaultTransparentColors = Colors(_glassColors) ?? item.defaultTransparentColors;
        item.skinColors = Colors(_faceColors) ?? item.skinColors;
        if (item.skinPartType == SkinPartType.Face) item.skinPaintTypeSettings = [.. _skinTones.Select(static tones => new PaintTypeSettings
        {
            paintType = tones.Key,
            materialType = MaterialType.Skin,
            skinColorPresets = [.. tones.Value.Select(Color.Hex).Select(static tone => new ColorPreset { targetColor = tone, displayColor = tone })],
        })];
        if (Find(_clothesPaints)?.Split('/') is not { } paints) return item;
        item.opaquePaintTypeSettings = [.. paints[0].Select(static letter =>
            new PaintTypeSettings { paintType = Channel(letter), materialType = MaterialType.Opaque })];
        item.transparentPaintTypeSettings = [.. (paints.ElementAtOrDefault(1) ?? "").Select(letter =>
            new PaintTypeSettings(_glassLimits) { paintType = Channel(letter), materialType = MaterialType.Transparent })];
        if (paints.Length > 2)
            item.texturePaintTypeSettings = [new() { paintType = PaintType.Texture, materialType = MaterialType.Texture, atlas = paints[2] }];
        return item;

        Color[]? Colors(Dictionary<string, string[]> table) => Find(table)?.Split(' ').Select(Color.Hex).ToArray();
        string? Find(Dictionary<string, string[]> table) =>
            (table.GetValueOrDefault($"{skin}/{name}") ?? table.GetValueOrDefault(name))?.ElementAtOrDefault(number);
        static PaintType Channel(char letter) => (PaintType)("RGBA".IndexOf(letter) + 1);
    }
}
