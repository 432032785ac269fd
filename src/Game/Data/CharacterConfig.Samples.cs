namespace Orvo.Game.Data;

// Looks from the catalogue, and the colours that the player gave each garment. This computer remembers the colours for every look, also those of
// garments that he does not wear now.
public partial class CharacterConfig
{
    private const int FaceColors = SkinPart.ColorCount;
    /// <summary>Stored colours are rounded.</summary>
    private const float Rounding = 1 / 255f;

    public CharacterConfig()
    {
    }

    /// <summary>A look as the catalogue proposes it for one of the player's saved looks.</summary>
    public CharacterConfig(int id, BufferedCharacterConfig sample)
    {
        (this.id, skinType) = (id, sample.SkinType);
        SkinParts = [.. sample.SkinParts.Select((part, place) => Choose((SkinPartType)place, part))];
        FollowFace();
    }

    public CharacterConfig(CharacterConfig other)
    {
        (id, skinType, BodyColor) = (other.id, other.skinType, [.. other.BodyColor]);
        SkinParts = other.SkinParts.ConvertAll(static part => new SkinPart(part));
    }

    /// <summary>A body in nothing but its stock wear.</summary>
    public static CharacterConfig Stock(int id, Contract.SkinType type)
    {
        var look = new CharacterConfig { id = id, skinType = type };
        for (var place = 0; place < look.SkinParts.Count; place++)
        {
            var item = OrvoDatabase.Instance.GetCharacterDefaultItem(type, (SkinPartType)place);
            look.SkinParts[place] = new SkinPart(Contract.SkinPartGroup.Default, 0, item.defaultOpaqueColors, item.defaultTransparentColors, item.skinColors);
        }
        look.FollowFace();
        return look;
    }

    /// <summary>A garment in the colours that the player gave it in this look, or else in its own.</summary>
    public SkinPart Choose(SkinPartType place, BufferedCharacterPart part)
    {
        if (Store.Main.Get<SkinPart>(KeyOf(place, part.group, part.id)) is { } stored) return new SkinPart(stored);
        var item = OrvoDatabase.Instance.GetCharacterCustomizationItem(skinType, place, part.group, part.id);
        return new SkinPart(part.group, part.id, item.defaultOpaqueColors, item.defaultTransparentColors, item.skinColors);
    }

    public void SaveItemInPrefs(SkinPartType place, SkinPart part) => Store.Main.Set(KeyOf(place, part.Group, part.PartId), part);

    public void ForgetItem(SkinPartType place, SkinPart part) => Store.Main.Delete(KeyOf(place, part.Group, part.PartId));

    /// <summary>Gives the body the skin of the face, and brings all glass within the limits of its kind.</summary>
    /// <returns>Whether something changed.</returns>
    public bool ResetInvalidColors()
    {
        var isChanged = FollowFace();
        for (var place = 0; place < SkinParts.Count; place++)
        {
            var part = SkinParts[place];
            var item = OrvoDatabase.Instance.GetCharacterCustomizationItem(skinType, (SkinPartType)place, part.Group, part.PartId);
            var isClamped = false;
            for (var channel = 0; channel < part.TransparentColors.Count; channel++)
            {
                // Kinds of paint count the channels from 1.
                if (item.transparentPaintTypeSettings.Find(known => (int)known.paintType == channel + 1) is not { hasAlpha: true } limits) continue;
                var color = part.TransparentColors[channel];
                if (color.A <= limits.MaxAlpha + Rounding && color.A >= limits.MinAlpha - Rounding) continue;
                part.TransparentColors[channel] = color.WithAlpha(Math.Clamp(color.A, limits.MinAlpha, limits.MaxAlpha));
                isClamped = true;
            }
            if (isClamped) SaveItemInPrefs((SkinPartType)place, part);
            isChanged |= isClamped;
        }
        return isChanged;
    }

    /// <summary>Gives the body the colours of the face. Returns whether that changed it.</summary>
    public bool FollowFace()
    {
        var face = SkinParts[(int)SkinPartType.Face].SkinColors.Take(FaceColors);
        if (BodyColor.Take(FaceColors).SequenceEqual(face)) return false;
        BodyColor = [.. face];
        return true;
    }

    private string KeyOf(SkinPartType place, Contract.SkinPartGroup group, int part) =>
        Identity.Own($"Sample{id}_{skinType}_{place}_{group}_{part}");
}
