using System.Globalization;
using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Game.Shell.Settings;

// What the garage measures: how smoothly it runs at the first start, and how long players stay.
public sealed partial class SettingsManager
{
    /// <summary>Seconds before the first measurement: the first moments in a new scene are slower than all that follow.</summary>
    private const float Settling = 5;
    private const int Measurements = 6;
    // Seconds of one measurement.
    private const float Measuring = 0.5f;

    /// <summary>Seconds after which the time in the garage is stored again.</summary>
    private const float Step = 10;
    /// <summary>Seconds in the garage after which they are reported, and added to the player's time in the game.</summary>
    private const int ToldEvery = 300;

    private float timeSpent;

    protected override void OnFrame()
    {
        base.OnFrame();
        timeSpent += Clock.FrameTime;
        if (timeSpent < Step) return;
        timeSpent -= Step;
        var total = Store.Main.GetInt(SettingKeys.TimeInGarage) + (int)Step;
        Store.Main.Set(SettingKeys.TimeInGarage, total);
        if (total % ToldEvery != 0) return;
        PlayfabController.ReportAppMetricaEvent("Spent5Minutes", "Garage", Scenes.Active.Name);
        PlayfabController.UpdatePlayerStatistics("totaltime", ToldEvery);
    }

    private void MeasurePresetIfDue()
    {
        if (!Store.Main.GetBool(SettingKeys.FirstPresetDone) && !Quality.IsFixed && Store.Main.GetText(SettingKeys.PresetMeasured) != Today)
            StartRoutine(AutoFPS());
    }

    private static string Today => DateTime.Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>
    /// Measures on two days, as the first may have been a bad one, and goes down to a preset that runs smoothly. A player who chooses by himself is left
    /// alone.
    /// </summary>
    private IEnumerator AutoFPS()
    {
        // What the game makes once on each computer takes half of the computer's power for some minutes.
        while (GameRun.IsPreparing) yield return null;
        var isSecond = Store.Main.Has(SettingKeys.PresetMeasured);
        if (isSecond)
        {
            GraphicsOptions.ChooseAgain();
            LoadGraphics();
        }
        yield return Wait.RealSeconds(Settling);
        // The best of several measurements counts: in the others the computer was busy with something else.
        var avgFPS = 0;
        for (var i = 0; i < Measurements; i++)
        {
            var (frames, time) = (Clock.Frame, Clock.RealTime);
            yield return Wait.RealSeconds(Measuring);
            avgFPS = Math.Max(avgFPS, (int)Math.Round((Clock.Frame - frames) / (Clock.RealTime - time)));
        }
        if (Store.Main.GetBool(SettingKeys.FirstPresetDone)) yield break;
        Log.Info($"Average FPS is {avgFPS}");
        if (GraphicsOptions.SmootherThan(avgFPS, Renderer.IsSoftware) is { } preset) SetGraphicsPreset(preset);
        Store.Main.Set(SettingKeys.PresetMeasured, Today);
        if (isSecond) Store.Main.Set(SettingKeys.FirstPresetDone, true);
    }
}
