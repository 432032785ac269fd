/*
 * Fills a name plate from the car's bot or owner in Init, after Build has made the plate and its
 * group, and keeps it invisible until OnFrame finds the car initialized.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Car.Panels;

/// <summary>Who drives: name, career and popularity, clan.</summary>
public sealed class PlayerNamePanel : CarUIPanel
{
    private Group canvasGroup = null!;
    private NamePlate plate = null!;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        canvasGroup.Alpha = 0;
        // A bot goes before an owner; with neither, the plate is left as Build made it.
        if (lerpCar.Bot is { } bot) plate.Show(bot.Name, bot.PopularityLv, bot.CareerMedalLevel, bot.CareerLevel);
        else if (lerpCar.Owner is { } player)
        {
            plate.Show(player);
            if (ClanActivitiesService.Now.IsActiveVersusEnemy(player)) SetTextColor(new Color(1, 0, 0));
        }
        HangOn(CarUI.TopCanvas);
        Transform.ToLast();
        // This sets the alpha of the whole top canvas, not just of this panel.
        CarUI.SetTopCanvasAlpha(Store.Main.GetFloat(SettingKeys.NameVisibility, 1));
    }

    public void SetTextColor(Color color) => plate.TextColor = color;

    public void ResetTextColor() => plate.ResetTextColor();

    // A car that is still being put together has no name yet.
    protected override void OnFrame()
    {
        // Once alpha is 1 the first test fails, so later frames change nothing.
        if (canvasGroup.Alpha == 0 && CarUI.OwnerCar is { IsInitialized: true }) canvasGroup.Alpha = 1;
    }

    internal static void Build(PlayerNamePanel made)
    {
        made.canvasGroup = made.Object.Add<Group>();
        made.Holds(made.plate = NamePlate.Make()).Size(900, 120);
    }
}
