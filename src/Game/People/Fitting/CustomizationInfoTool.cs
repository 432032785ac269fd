/*
 * Shows a text panel that sets the colour channels an item's mesh uses against those the catalogue
 * opens to players, and the colours worn now against the catalogue's defaults. While enabled, it
 * listens to the shop controller's item event, and each event for a part that is present rewrites
 * the panel from the start. Both ChannelsOf methods return text of the same form, so comparing two
 * strings decides between tick and cross. Nothing here alters the look or the catalogue.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using static Orvo.Engine.Ui.Kit;
using static Orvo.Game.Data.OrvoDatabase;
using CustomizationItem = Orvo.Game.Data.OrvoDatabase.CustomizationItem;

namespace Orvo.Game.People.Fitting;

/// <summary>
/// For those who make clothes: what the catalogue says of the item that was tried on last, beside what its shape says. The option --wear-info
/// shows it in the wardrobe.
/// </summary>
public sealed class CustomizationInfoTool : Component
{
    private const string ValidationSuccessString = "<color=green>✔", ValidationErrorString = "<color=red>✖";

    /// <summary>A colour channel whose average over the shape is no higher than this, out of 255, counts as unused.</summary>
    private const float Least = 2;

    private static readonly MaterialType[] Materials = [MaterialType.Skin, MaterialType.Opaque, MaterialType.Transparent];

    private Flow lines = null!;

    public static bool IsWanted => PlayOptions.WearInfo;

    /// <summary>The colour channels that a shape really uses in materials of one kind, such as "R G "; "None" when there are none.</summary>
    public static string ChannelsOf(CharacterCustomizationPart part, MaterialType material)
    {
        var found = "";
        // Triangle list n is painted with material n, so the loop ends at the shorter of the two.
        // A part without a mesh or without vertex colours never enters it and gives "None".
        for (var list = 0; part.Mesh is { Colors.Length: > 0 } mesh && list < Math.Min(mesh.Triangles.Length, part.MaterialDatas.Count); list++)
        {
            // A corner shared by several triangles counts once in the average. Empty lists are
            // skipped below because Average throws on them.
            var corners = mesh.Triangles[list].Distinct().ToArray();
            if (part.MaterialDatas[list].Type != material || corners.Length == 0) continue;
            // An average red of 0.01 makes 2.55 and counts as used; 0.005 makes 1.275 and does
            // not. One list above the limit is enough.
            foreach (var (letter, share) in new (char, Func<Color, float>)[]
                { ('R', static color => color.R), ('G', static color => color.G), ('B', static color => color.B), ('A', static color => color.A) })
                if (corners.Average(corner => share(mesh.Colors[corner]) * 255) > Least && !found.Contains(letter)) found += $"{letter} ";
        }
        // Letters were gathered list by list, so "B R " is possible here. Sorting them into RGBA
        // order gives "R B ", which can be compared as text with the catalogue's channels.
        return found.Length > 0 ? string.Concat("RGBA".Where(found.Contains).Select(static letter => $"{letter} ")) : "None";
    }

    /// <summary>The colour channels that the catalogue lets players change in materials of one kind.</summary>
    public static string ChannelsOf(CustomizationItem item, MaterialType material) => Listed((material switch
    {
        MaterialType.Skin => item.skinPaintTypeSettings,
        MaterialType.Opaque => item.opaquePaintTypeSettings,
        _ => item.transparentPaintTypeSettings,
    }).Select(static channel => channel.paintType.ToString()[..1]));

    protected override void OnWake() => this.Holds(lines = Column(4, 16, name: "Wear info").OnPanel().Pin(Place.Left, 380, 120));

    /// <summary>
    /// Without a shop controller at this moment nothing is subscribed, and the panel stays empty.
    /// </summary>
    protected override void OnEnabled() => CharacterShopController.Instance?.OnCustomizationItemChanged += CustomizationItemChanged;

    protected override void OnDisabled() => CharacterShopController.Instance?.OnCustomizationItemChanged -= CustomizationItemChanged;

    private void CustomizationItemChanged(SkinPartType place, SkinPartGroup group, int id)
    {
        // Returning before the panel is cleared leaves the text of the previous item standing.
        if (CharacterShopController.Instance is not { } shop || shop.Avatar.CurrentCustomizationParts[(int)place] is not { } part) return;
        var item = OrvoDatabase.Instance.GetCharacterCustomizationItem(shop.CurrentSkinType, place, group, id);
        lines.Object.DestroyChildren();
        Write($"Name: {shop.CurrentSkinType}_{place}_{group}_{id}");
        Write("Blocked groups: " + Listed(item.blockedGroup.Select(static blocked => blocked.blockedGroup.ToString())));
        Write("Blocked types: " + Listed(item.blockedType.Select(static blocked => blocked.blockedType.ToString())));
        var worn = shop.Look.SkinParts[(int)place];
        foreach (var material in Materials)
        {
            // The two texts must match exactly, order included; "None" on both sides earns a tick.
            var (used, listed) = (ChannelsOf(part, material), ChannelsOf(item, material));
            var name = material.ToString().ToLowerInvariant();
            Write($"Has {name} channels: {used}");
            Write($"{Verdict(used == listed)} Added {name} channels: {listed}");
            if (material == MaterialType.Opaque) Compare(worn.OpaqueColors, item.defaultOpaqueColors);
            if (material == MaterialType.Transparent) Compare(worn.TransparentColors, item.defaultTransparentColors);
        }
    }

    /// <summary>
    /// Pairs colours by position and stops at the shorter list. "Saved" in the text means the
    /// catalogue's default, not the player's saved look.
    /// </summary>
    private void Compare(IReadOnlyList<Color> worn, IReadOnlyList<Color> usual)
    {
        foreach (var (now, saved) in worn.Select(Code).Zip(usual.Select(Code)))
        {
            var line = $"{Verdict(now == saved)} Current: {now}    Saved: {saved}";
            lines.Holds(Row(8).Holds(Text(line, Theme.Small), IconButton(Icon.Copy, now.CopyToClipboard, "Copy")));
        }

        // Alpha is set to 1 on both sides, so colours that differ only in alpha count as equal.
        static string Code(Color color) => color.WithAlpha(1).ToHex();
    }

    private void Write(string line) => lines.Holds(Text(line, Theme.Small));

    private static string Verdict(bool isRight) => isRight ? ValidationSuccessString : ValidationErrorString;

    /// <summary>
    /// Each name keeps a space after it, as in "R G ", to match the form that the mesh's channels
    /// have.
    /// </summary>
    private static string Listed(IEnumerable<string> names) => string.Concat(names.Select(static name => name + " ")) is { Length: > 0 } all ? all : "None";
}
