using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>A clan's emblem: a logo on a shape in its colour.</summary>
public sealed class ClanEmblem : LiveView
{
    private readonly Image shape = Picture(null, name: "Shape").Fill();
    private readonly Image logo = Picture(null, name: "Logo");
    private Avatar shown;
    private Clan? clan;

    public static ClanEmblem Make(float size)
    {
        var made = New<ClanEmblem>("Emblem").Size(size, size);
        // A little above the middle, as most shapes are narrow below.
        return made.Holds(made.shape, made.logo.Size(size * 0.56f, size * 0.56f).Pin(Place.Middle, 0, size * 0.02f));
    }

    /// <summary>Shows a clan's emblem, and each change of it.</summary>
    public void Show(Clan followed)
    {
        if (clan == followed) return;
        clan = followed;
        Forget();
        Follow(followed.Avatar);
        Draw();
    }

    public void Show(Avatar avatar)
    {
        clan = null;
        Forget();
        shown = avatar;
        Draw();
    }

    protected override void Draw()
    {
        if (clan is not null) shown = clan.Avatar.Value;
        (shape.Sprite, shape.Color) = (ClanViewConfig.GetLogoBackSprite(shown.BackgroundId), ClanViewConfig.GetLogoColor(shown.ColorId));
        logo.Sprite = ClanViewConfig.GetLogoSprite(shown.LogoId);
        logo.Object.Active = logo.Sprite is not null;
    }
}
