using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Tasks.Records;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>What an activity of the street shows of its medals and records.</summary>
internal static class StreetSamples
{
    // A reward without a currency is experience.
    private static readonly MedalTable SpeedCamera = new()
    {
        elements =
        [
            Brings(120, new(Currency.SL, 1500), new(null, 50)),
            Brings(170, new(Currency.SL, 4000), new(Currency.CP, 5), new(null, 100)),
            Brings(220, new(Currency.SL, 12500), new(Currency.GL, 5), new(Currency.CP, 15), new(Currency.EP, 10), new(null, 250)),
        ],
    };

    [Sample("Street.Medals")]
    private static Component Medals() => Activity("Speed camera 4", "km/h", 176, [2, 1, 0], [new(231, "NOMADTURBO"), new(176, "RAVEN_09")]);

    [Sample("Street.NoMedal")]
    private static Component NoMedal() => Activity("Камера скорости 4", "км/ч", 98, [0, 0, 12], [new(121, "<B>TAGS</B> AND A VERY LONG NICKNAME INDEED")]);

    /// <summary>What stands beside the result: the medal's rewards, or what was missed.</summary>
    [Sample("Street.Rewards")]
    private static Component Rewards()
    {
        var won = MedalElement.Make(Medal.Gold);
        won.UpdateElement(SpeedCamera[2], count: 0);
        var missed = MedalElement.Make(Medal.Bronze);
        missed.UpdateElement(SpeedCamera[0], count: 0, isCompleteMedal: false);
        return Row(40, 60, Align.Middle).OnPanel().Pin(Place.Middle).Holds(won, missed);
    }

    [Sample("Street.Invitation")]
    private static Component Invitation()
    {
        var shown = TaskInviteUi.Make().Pin(Place.Middle);
        shown.Open(StreetTasks.Instance.Find("Detroit_Street_00")!, seconds: 600);
        return shown;
    }

    private static Component Activity(string name, string unit, float result, int[] earned, RecordData[] records)
    {
        Social.Now.Friends = [new Friend("N", "NomadTurbo")];
        Name("RAVEN_09");
        var medal = SpeedCamera.MedalFor(result, moreIsBetter: true);
        var bar = ProgressbarElement.Make();
        var medals = new[] { Medal.Bronze, Medal.Silver, Medal.Gold }.Select(kind => MedalElement.Make(kind).With(shown =>
        {
            var row = SpeedCamera[kind];
            shown.Score = Speed(row.scoreAmount);
            shown.UpdateElement(row, earned[kind.FromBronze]);
        })).ToArray();
        return Area(name: "Street").Fill().Holds(
            Assets.Load<Sprite>("PlacePictures/Detroit") is { } road ? Picture(road).Fill().With(static back => back.KeepsShape = false) : null,
            Column(16, 24, name: "Activity").OnPanel().Pin(Place.Left, 40, 0).Holds(
                Title(name),
                Row(12, across: Align.Stretch).Holds([.. medals]),
                bar,
                Column(6).Holds([.. records.Select(record => RecordElement.Make().With(row => row.UpdateElement(record, Speed)))])))
            .And<Rect, Once>(once => once.Does = _ =>
            {
                if (medal == Medal.None) return;
                bar.StartAnimation(SpeedCamera, medal, result, seconds: 2);
                medals[medal.FromBronze].RunCheckmarkAnimation();
            });

        string Speed(float value) => $"{value:0} {unit}";
    }

    // The player gets his name as soon as he begins to connect. The connection never comes about, so the sample needs no server.
    private static void Name(string player)
    {
        RoomClient.Current.Door = static _ => new TaskCompletionSource<RoomPass>().Task;
        RoomClient.Current.Connect("", "", "", player);
    }

    private static RewardTableElement Brings(int speed, params TaskReward[] rewards) => new() { scoreAmount = speed, rewards = rewards };
}
