using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>
/// Lets bombs rain on a row of places. It is added beside the mode that wants it, and uses the mode's view. Each client drops the same bombs at the
/// same moments, and lets them act only on its own player's car, by the mode's <see cref="GameMode.Blast"/>.
/// </summary>
public sealed class BombRain : NetworkComponent
{
    private const float Height = 50;
    private const float SecondsOfWarning = 4;

    /// <summary>Where bombs fall, in their order.</summary>
    public IReadOnlyList<Transform> Places { get; set; } = [];

    private static OrvoSettings Settings => OrvoSettings.Instance;

    /// <summary>Starts the rain for all players.</summary>
    public void Begin()
    {
        if (Places.Count > 0) View.Call(To.All, StartBombardment, Draw.Int(0, Places.Count), Draw.Of(StepsAround(Places.Count)));
    }

    /// <summary>
    /// The steps from one place to the next that reach all of them. One that shares a divisor with the number of places would leave most of them out.
    /// </summary>
    internal static int[] StepsAround(int places) =>
        [.. Enumerable.Range(2, 6).Where(step => BigInteger.GreatestCommonDivisor(step, places) == 1).DefaultIfEmpty(1)];

    protected override void OnWake() => PartyTemplates.Register();

    [Remote]
    private void StartBombardment(int startSpawn, int incSpawn, CallInfo info)
    {
        var mode = GameManager.Instance!.currentGameMode;
        mode.Judges.WhenSeen(info, () => Fall(mode, startSpawn, incSpawn, info));
    }

    private void Fall(GameMode mode, int startSpawn, int incSpawn, in CallInfo info)
    {
        if (mode.gameState != GameState.Started || startSpawn < 0 || incSpawn < 1 || Places.Count == 0) return;
        if (!info.FromMaster && !mode.Judges.MayUse(Booster.BoosterType.Bombardment, info)) return;
        var transit = (float)(View.Client.ServerTime - info.SentAt);
        Log.Info($"Bombardment starts from {startSpawn} every {incSpawn}, delay {transit}");
        UIObject.instance?.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey("bombardment"), SecondsOfWarning);
        StartRoutine(Rain(startSpawn % Places.Count, incSpawn % Places.Count, transit));
    }

    /// <param name="transit">Seconds that the call was under way: the first bomb falls that much sooner, and so at the same moment for all.</param>
    private IEnumerator Rain(int spot, int step, float transit)
    {
        var pause = Settings.bombardmentEveryTime;
        var wait = Math.Clamp(pause - transit, 0, 1);
        var next = Clock.Time + wait;
        for (var left = Settings.bombardmentTime - wait; ; left -= pause)
        {
            yield return Wait.Till(next);
            Template.Create("Game/Bombardment")!.Transform.Position = Places[spot].Position + Vector3.UnitY * Height;
            if (left < pause) yield break;
            (spot, next) = ((spot + step) % Places.Count, next + pause);
        }
    }
}
