using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.People.Looks;

/// <summary>
/// The look that a player has sent to his room. His client may have sent nothing yet, or nonsense: what is missing or makes no sense is replaced by
/// the stock, so that every avatar can be shown.
/// </summary>
public static class PublishedLook
{
    private const int Colors = SkinPart.ColorCount;

    private static OrvoDatabase Database => OrvoDatabase.Instance;

    public static CharacterConfig Read(RoomPlayer player)
    {
        var skin = player.GetPropertyOfType<int>("selectedSkin") == (int)SkinType.Female ? SkinType.Female : SkinType.Male;
        var parts = player.GetPropertyOfType<string[]>("selectedCharacterParts") ?? [];
        var opaque = player.GetPropertyOfType<Vector3[]>("characterOpaqueColors") ?? [];
        var transparent = player.GetPropertyOfType<Vector4[]>("characterTransparentColors") ?? [];
        var textures = player.GetPropertyOfType<int[]>("selectedCharacterTextureIndexes") ?? [];
        var body = player.GetPropertyOfType<Vector3[]>("selectedCharacterBodyColor") ?? [];

        var look = new CharacterConfig { skinType = skin };
        for (var place = 0; place < look.SkinParts.Count; place++)
        {
            var published = ReadPart(skin, (SkinPartType)place, parts.ElementAtOrDefault(place));
            var (group, id) = (published?.group ?? SkinPartGroup.Default, published?.id ?? 0);
            var item = Database.GetCharacterCustomizationItem(skin, (SkinPartType)place, group, id);
            var part = new SkinPart(group, id, item.defaultOpaqueColors, item.defaultTransparentColors, item.skinColors);
            // If the garment is replaced, the colours that were sent for it are left out, too.
            if (published is not null && opaque.Length >= (place + 1) * Colors)
                part.OpaqueColors = [.. opaque.Skip(place * Colors).Take(Colors).Select(static color => Paint(new Vector4(color, 1)))];
            if (published is not null && transparent.Length >= (place + 1) * Colors)
                part.TransparentColors = [.. transparent.Skip(place * Colors).Take(Colors).Select(Paint)];
            part.TextureIndex = Math.Max(textures.ElementAtOrDefault(place), 0);
            look.SkinParts[place] = part;
        }
        look.BodyColor = body.Length >= Colors
            ? [.. body.Take(Colors).Select(static color => Paint(new Vector4(color, 1)))]
            : [.. look.SkinParts[(int)SkinPartType.Face].SkinColors];
        return look;
    }

    /// <summary>"Shirt_13"; null when there is no such thing for this place.</summary>
    private static BufferedCharacterPart? ReadPart(SkinType skin, SkinPartType place, string? text) =>
        text?.Split('_') is [var name, var number]
        && Enum.TryParse(name, out SkinPartGroup group)
        && int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
        && Database.HasCharacterCustomizationItem(skin, place, group, id)
            ? new BufferedCharacterPart(group, id)
            : null;

    private static Color Paint(Vector4 color) => new(Share(color.X), Share(color.Y), Share(color.Z), Share(color.W));

    private static float Share(float value) => float.IsFinite(value) ? Math.Clamp(value, 0, 1) : 1;
}
