using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Data;
using Orvo.Game.Match.Pickups;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// What the player's car shows and tells.
public sealed partial class UIObject : ICarHud
{
    private const string BoosterIcons = "NewBoosters/Sprites/ForCarNotifications/";

    private Routine? boosterBar;
    private Component NitroOverheatAnimation = null!;

    /// <summary>
    /// Shows over the player's car what works on it for some time, picked up or given by the mode, and how long that lasts. A new one takes the place of
    /// the old.
    /// </summary>
    public void ShowBoosterOnCar(Booster.BoosterType type, float time)
    {
        if (carUI.Alive() is not { } panels) return;
        boosterBar?.Stop();
        panels.CarUIBooster.SetIcon(Assets.LoadIfAny<Sprite>(BoosterIcons + type) ?? PickupLooks.GetBoosterIcon(type));
        panels.CarUIBooster.SetActive(true);
        boosterBar = StartRoutine(Drain());

        IEnumerator Drain()
        {
            for (var left = time; left > 0; left -= Clock.FrameTime)
            {
                panels.CarUIBooster.SetProgressbarFillAmount(left / time);
                yield return null;
            }
            panels.CarUIBooster.SetActive(false);
        }
    }

    public void DisableShowBoosterOnCar()
    {
        boosterBar?.Stop();
        carUI.Alive()?.CarUIBooster.SetActive(false);
    }

    void ICarHud.ShowBooster(Booster.BoosterType booster, float seconds) => ShowBoosterOnCar(booster, seconds);
    void ICarHud.HideBooster() => DisableShowBoosterOnCar();
    void ICarHud.PlayLoop(string clip) => lasting.Play(Load(clip));
    void ICarHud.StopLoop() => lasting.Stop();
    void ICarHud.ShowMoney() => ShowSilver(GameManager.Instance!.currentGameMode.totalSL);
    void ICarHud.Notify(Currency currency, int amount) => NotificationPanel.ShowCurrencyNotification(currency, amount, OrvoSettings.Instance.currencyUp);

    void ICarHud.ShowOverheat()
    {
        const float ToRead = 1.6f;
        PlayClip(OrvoSettings.Instance.overheatClip);
        NitroOverheatAnimation.FadeIn(Theme.Quick);
        Loop.Delay(ToRead, () => NitroOverheatAnimation.FadeOut(), this);
    }

    // The heat glows into the picture from below, where the engine is.
    private Component Overheat() => NitroOverheatAnimation = Area(name: "Overheat").Fill().Hidden().Holds(
        Shape(Theme.Bad.WithAlpha(0), name: "Glow").Fill().With(static glow =>
        {
            glow.Bottom = Theme.Bad.WithAlpha(0.7f);
            glow.Rect.AnchorMax = new Vector2(1, 0.4f);
        }),
        Row(16, (28, 12), name: "Engine too hot").OnPanel().Pin(Place.Middle, 0, -180).Holds(
            Sign(Icon.Fire, Theme.Title, Theme.Bad), Title(size: Theme.Caption).Says("engineTooHot")));
}
