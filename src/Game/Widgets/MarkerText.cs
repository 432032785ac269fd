/*
 * Pairs 3D text with a component that registers with the current AllMapIcons, starts at the stored
 * marker visibility and unregisters when destroyed.
 */
using Orvo.Engine.Graphics;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Widgets;

/// <summary>Letters over a place on the map, which fade with its light and its icon.</summary>
public sealed class MarkerText : Component, IIconExtension
{
    private Text3D letters = null!;

    public static Text3D Add(SceneObject thing, Action<Text3D> prepare)
    {
        var letters = thing.Add(prepare);
        thing.Add<MarkerText>(marker => marker.letters = letters);
        return letters;
    }

    /// <summary>
    /// Switches only the text, so the object and its other components stay active.
    /// </summary>
    public void SetActive(bool value) => letters.Enabled = value;

    public void SetAlpha(float value)
    {
        letters.Color = letters.Color.WithAlpha(AllMapIcons.CoverFor(value));
        // Tested on the raw value, not the converted cover: 0 disables the letters, 0.2 enables
        // them.
        SetActive(value > 0);
    }

    protected override void OnStart()
    {
        // Without a registry the letters keep the colour they were prepared with.
        if (Current<AllMapIcons>.It is not { } icons) return;
        icons.AddIcon(this);
        SetAlpha(Store.Main.GetFloat(SettingKeys.MarkerVisibility, 1));
    }

    protected override void OnDestroyed() => Current<AllMapIcons>.It?.RemoveIcon(this);
}
