using Orvo.Contract;
using Orvo.Game.Car;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Hud;

// What the player's car shows and tells.
public sealed partial class UIObject : ICarHud
{
    private const string BoosterIcons = "NewBoosters/Sprites/ForCarNotifications/";

    private Routine? boosterBar;

    /// <summary>Shows over the player's car what it has picked up, and how long it lasts. A new one takes the place of the old.</summary>
    public void ShowBoosterOnCar(Booster.BoosterType type, float time)
    {
        if (carUI.Alive() is not { } panels) return;
        boosterBar?.Stop();
        panels.CarUIBooster.SetIcon(Assets.Load<Sprite>(BoosterIcons + type));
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
    void ICarHud.PlayLoop(string clip) => PlayQueued(clip, loop: true);
    void ICarHud.StopLoop() => StopLoop();
    void ICarHud.ShowMoney() => ShowSilver(GameManager.Instance!.currentGameMode.totalSL);
    void ICarHud.Notify(Currency currency, int amount) => NotificationPanel.ShowCurrencyNotification(currency, amount);

    void ICarHud.ShowOverheat() => PlayClip(OrvoSettings.Instance.overheatClip);
}
