using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The places on an avatar that wear something; <see cref="CharacterConfig.SkinParts"/> lists them in this order.</summary>
public enum SkinPartType
{
    Default = -1,
    Hair = 0,
    Face = 1,
    FaceAccessories = 2,
    Body = 3,
    Hand = 4,
    Pants = 5,
    Shoes = 6,
}

/// <summary>What an avatar wears in one place, with its colours.</summary>
public partial class SkinPart
{
    public const int ColorCount = 4;

    /// <summary>The position of the item in its group.</summary>
    public int PartId;
    public SkinPartGroup Group;
    public List<Color> SkinColors = White();
    public List<Color> OpaqueColors = White();
    /// <summary>The lower a colour's alpha, the clearer the glass.</summary>
    public List<Color> TransparentColors = White();
    /// <summary>The number of the picture on it, for items that show one.</summary>
    public int TextureIndex;

    public SkinPart()
    {
    }

    public SkinPart(SkinPart other)
    {
        (PartId, Group, TextureIndex) = (other.PartId, other.Group, other.TextureIndex);
        SkinColors = [.. other.SkinColors.Take(ColorCount)];
        OpaqueColors = [.. other.OpaqueColors.Take(ColorCount)];
        TransparentColors = [.. other.TransparentColors.Take(ColorCount)];
    }

    public SkinPart(SkinPartGroup group, int id, Color[] opaqueColors, Color[] transparentColors, Color[] skinColors)
    {
        (PartId, Group) = (id, group);
        OpaqueColors = [.. opaqueColors.Take(ColorCount)];
        TransparentColors = [.. transparentColors.Take(ColorCount)];
        SkinColors = [.. skinColors.Take(ColorCount)];
    }

    private static List<Color> White() => [Color.White, Color.White, Color.White, Color.White];
}

/// <summary>A whole look of an avatar.</summary>
public partial class CharacterConfig
{
    /// <summary>The place among the player's saved looks.</summary>
    public int id;
    public List<SkinPart> SkinParts = [new(), new(), new(), new(), new(), new(), new()];
    public SkinType skinType = SkinType.Male;
    /// <summary>The skin of the whole body. The face's colours count: <see cref="FollowFace"/> copies them here.</summary>
    public Color[] BodyColor = [Color.White, Color.White, Color.White, Color.White];
}

/// <summary>An item of the catalogue, by group and position.</summary>
public class BufferedCharacterPart
{
    public int id;
    public SkinPartGroup group;

    public BufferedCharacterPart()
    {
    }

    public BufferedCharacterPart(SkinPartGroup group, int id) => (this.group, this.id) = (group, id);
}

/// <summary>A look as the catalogue writes it: items without colours.</summary>
public class BufferedCharacterConfig
{
    public SkinType SkinType = SkinType.Male;
    public List<BufferedCharacterPart> SkinParts = [new(), new(), new(), new(), new(), new(), new()];
}
