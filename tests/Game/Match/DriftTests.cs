/*
 * Slides a car at a set speed and angle and checks what DriftCalculator pays, when a drift ends
 * and what tricks add to it. A sliding test first prepares what must exist beforehand, such as a
 * card, a clan or a wall, then calls Slide, which fills the shared fields drift and sled. From
 * there it steers through the sled's angle, speed and height and lets time pass. Finished drifts
 * gather in ended with their reason and points. The last test needs no car and looks at the names
 * of the tricks.
 */
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Skills;
using Orvo.Game.Society.Clans;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Match;

/// <summary>Slides and tricks, and what they are worth.</summary>
public sealed class DriftTests : TestTrack
{
    /// <summary>
    /// Filled by the listener that Slide attaches, one entry for each drift that is reported as
    /// ended.
    /// </summary>
    private readonly List<(DriftCalculator.DriftEndReason Reason, int Points)> ended = [];
    private DriftCalculator drift = null!;
    private Sled sled = null!;

    public DriftTests() => GameLayers.Register();

    /// <summary>
    /// 6 × 22.5 and 4 × 45 are 135 and 180, together 315. The other rows change one value each, the
    /// angle, the speed or the surface, and each change alone is enough to earn nothing.
    /// </summary>
    [Theory]
    // Four seconds fill the bar and two more bring the next multiplier: six at 22.5 points a second, four at 45.
    [InlineData("Asphalt", 45, 20, 315)]
    [InlineData("Asphalt", 11, 20, 0)]
    [InlineData("Asphalt", 45, 9, 0)]
    [InlineData("Grass", 45, 20, 0)]
    public void Ten_seconds_of_sliding_score_by_speed_angle_and_multiplier(string surface, float angle, float speed, int points)
    {
        Slide(surface, speed, angle, Plain());
        // Tyres take a moment to slip.
        for (var wait = 0; wait < 50 && !drift.IsDrifting; wait++) Play();
        // The wait above gives up after fifty frames, so the rows in which no drift begins get
        // here too.
        PlaySeconds(10);
        // The tolerance is two percent and a tenth: about 6.4 points for 315, but just 0.1 where
        // nothing may be earned.
        Assert.Equal(points, drift.TotalPointsWithCurrent, 0.02f * points + 0.1f);
    }

    [Fact]
    public void With_its_card_the_same_slide_brings_more_points()
    {
        const DetailPerk Perk = DetailPerk.DriftPointsSpeedBoost;
        var card = new ItemSettings("card", "card", "", "", CarDetailClass.Ecu, Perk, 0, 50, 50, 50, 50, 100, false, default, 1);
        // The card lies in the player's car before Slide builds the car on the track and Tacom is
        // initialised for it.
        CarPark.Now.Cars = new() { ["mine"] = new CarInfo { carId = "mine", carName = "HALVREN_PIM", carInstalledCards = new() { ["card"] = card } } };
        Slide("Asphalt", 20, 45, Plain());
        // Without async work the task must be complete on return, so the ten seconds below are not
        // begun half prepared.
        Assert.True(drift.CarController.Tacom.Init(drift.CarController, useAsync: false).IsCompletedSuccessfully);
        for (var wait = 0; wait < 50 && !drift.IsDrifting; wait++) Play();
        PlaySeconds(10);
        // The perk's value is in percent and raises the 315 points of the plain slide.
        Assert.Equal(315 * (1 + OrvoSettings.Instance.GetPerk(Perk)!.value / 100), drift.TotalPointsWithCurrent, 7.0);
    }

    [Fact]
    public void A_drift_survives_short_breaks_and_is_paid_once_when_it_ends()
    {
        Slide("Asphalt", 20, 45, Plain());
        PlaySeconds(3);
        sled.Angle = 0;
        PlaySeconds(0.8);
        Assert.Empty(ended);
        // The car now slides to the other side. That still continues the same drift, since nothing
        // has been reported as ended.
        sled.Angle = -45;
        PlaySeconds(0.5);
        // The event reports whole points, so the fraction is cut off here. Read before the car
        // straightens, the number also shows that the straight run adds nothing to the pay.
        var points = (int)drift.TotalPointsWithCurrent;
        sled.Angle = 0;
        PlaySeconds(4);
        Assert.Equal([(DriftCalculator.DriftEndReason.Success, points)], ended);
        Assert.Equal((1, 0), (drift.Multiplier, drift.MultiplierProgress));
        // The drift is over already, so a second end must not report or pay again.
        drift.EndDrift(DriftCalculator.DriftEndReason.FinishReached);
        Assert.Single(ended);
    }

    [Fact]
    public void Off_the_route_nothing_is_earned_and_the_drift_waits()
    {
        Slide("Asphalt", 20, 45, Plain());
        PlaySeconds(2);
        var points = drift.TotalPointsWithCurrent;
        drift.ExternalDriftCondition = false;
        // The car keeps sliding, but the condition is off. Five seconds are longer than the four
        // that end a drift on a straight run in the test above, and still it is neither paid nor
        // ended.
        PlaySeconds(5);
        Assert.Equal(points, drift.TotalPointsWithCurrent);
        Assert.Empty(ended);
    }

    [Fact]
    public void Pickups_pay_only_during_a_slide_and_the_second_kind_raises_the_multiplier_at_once()
    {
        // At angle 0 there is no slide, so the pickup below must leave both points and multiplier
        // alone.
        Slide("Asphalt", 20, 0, Plain());
        drift.DriftBoosterV2PickupHandler();
        Assert.Equal((0, 1), (drift.TotalPointsWithCurrent, drift.Multiplier));
        sled.Angle = 45;
        PlaySeconds(0.5);
        var before = drift.TotalPointsWithCurrent;
        drift.DriftBoosterV2PickupHandler();
        // The order matters: the second kind has just raised the multiplier to 2, and so this
        // bonus is doubled. No frame passes after before was read, so sliding adds nothing to the
        // sum.
        drift.DriftBoosterV1PickupHandler();
        // The second kind pays 1,000 points, and with the new multiplier the first kind's bonus counts twice.
        Assert.Equal(before + 1000 + 2 * OrvoSettings.Instance.driftPointsBonus, drift.TotalPointsWithCurrent, 0.01f);
    }

    [Fact]
    public void A_clan_record_grows_by_what_a_better_drift_adds()
    {
        // Player, clan and contest are in place before the drift. The player already has 500
        // points in a contest that counts the best drift.
        Identity.SignIn("me");
        SocialServices.Now.Pretend(new() { Id = "foxes", ClanConstraints = ClanConstraints.Default, ClanEntity = new() { VersusId = "duel" } });
        SocialServices.Now.Contests.Take(new VersusDto
        {
            Id = "duel",
            Versus = new() { Id = "duel", Participants = ["foxes", "wolves"], Task = ClanVersusTask.DriftPointsRecord },
            Participants = [new() { Id = "foxes" }, new() { Id = "me", ParentId = "foxes", Points = 500 }],
        });
        Slide("Asphalt", 20, 45, Plain());
        foreach (var points in new[] { 800, 700 })
        {
            // Tops the running drift up to the wanted total by subtracting what sliding has earned
            // so far. 800 beats the 500 by 300, the one award expected; 700 then stays below the
            // new record and adds none.
            drift.DriveSkillCompletionHandler(points - (int)drift.CurrentPhaseWithCurrentPoints);
            drift.EndDrift(DriftCalculator.DriftEndReason.Success);
            Play();
        }
        Assert.Equal([300], ClanActivitiesService.Now.History.Select(static award => award.Amount));
    }

    /// <summary>
    /// Each row holds the case for the switch below, the beginning of the notice and the points.
    /// </summary>
    public static TheoryData<string, string, int> Tricks => new()
    {
        { "angle", "Big angle", 150 },
        { "wall", "Kiss the wall", 400 },
        { "jump", "Drift jump", 500 },
        { "switch", "Switchback", 250 },
    };

    [Theory]
    [MemberData(nameof(Tricks))]
    public void A_trick_gives_its_notice_and_its_points_once(string trick, string notice, int points)
    {
        UIObject.Create();
        var settings = Plain();
        // Sliding itself pays nothing here.
        settings.driftpointsEarningSpeedMultiplier = 0;
        if (trick == "wall") Wall();
        // Only the trick of the big angle slides at 45 degrees; the others keep to 25, so that it
        // does not join in and add its own points.
        Slide("Asphalt", 20, trick == "angle" ? 45 : 25, settings);
        var seen = new HashSet<string>();
        drift.Object.Get<DriveSkillsHandler>()!.Init(drift.CarController, drift, DriveSkillsSet.Of("Drift"));
        switch (trick)
        {
            case "angle" or "wall":
                Watch(2);
                break;
            case "jump":
                Watch(1);
                // The car is lifted for 0.6 seconds in the middle of a slide and set down while
                // still sliding.
                sled.Height = 2;
                Watch(0.6);
                sled.Height = 0;
                Watch(1);
                break;
            case "switch":
                Watch(1.2);
                // The slide goes over from one side to the other without a straight run between.
                sled.Angle = -25;
                Watch(1.2);
                break;
        }
        // Straight and slow, the car ends the slide, and five seconds leave time for the last
        // notice.
        sled.Angle = 0;
        sled.Speed = 5;
        Watch(5);
        // Along the wall the points may differ by up to 60; the other tricks must match almost
        // exactly.
        Assert.Equal(points, drift.TotalPointsWithCurrent, trick == "wall" ? 60f : 0.1f);
        Assert.Contains(seen, text => text.StartsWith(notice, StringComparison.Ordinal));
        // A text with a plus counts as a notice of points, so this fails if any other trick was
        // paid as well.
        Assert.DoesNotContain(seen, text => text.Contains('+') && !text.StartsWith(notice, StringComparison.Ordinal));

        // Collects the texts frame by frame, because a notice may be gone again by the time of the
        // assertions. The set keeps each text once.
        void Watch(double seconds)
        {
            for (var end = Clock.Time + seconds; Clock.Time < end;)
            {
                Play();
                foreach (var label in UIObject.instance!.NotificationPanel.Object.GetInChildren<Label>()) seen.Add(label.Text);
            }
        }
    }

    [Theory]
    [InlineData("Drift")]
    [InlineData("FreeRoam")]
    public void Every_trick_has_a_name(string set)
    {
        var skills = DriveSkillsSet.Of(set)!.DriveSkills;
        // Besides its own key a jump has one for the transition, and a big angle has one for each
        // row of its table. Empty keys are passed over below, and eight must remain in either set.
        string[] keys = [.. skills.Select(static skill => skill.LocalKey), .. skills.OfType<DriftJump>().Select(static jump => jump.WithTransitionLocalKey),
            .. skills.OfType<BigAngle>().SelectMany(static skill => skill.AngleTable).Select(static row => row.LocalKey)];
        Assert.All(keys.Where(static key => key.Length > 0), static key =>
            Assert.DoesNotContain("ERROR", LocalizationService.Instance.GetTextByKey(key), StringComparison.Ordinal));
        Assert.Equal(8, keys.Count(static key => key.Length > 0));
    }

    private void Slide(string surface, float speed, float angle, DriftCalculatorSettings settings)
    {
        Ground(surface);
        var car = Car();
        // The sled is added first, so that it moves the car before the score looks at it.
        sled = car.Object.Add<Sled>(sled => (sled.Speed, sled.Angle) = (speed, angle));
        drift = car.Object.Add<DriftCalculator>();
        car.Object.Add<DriveSkillsHandler>();
        // Settings and listener are in place before Init starts the calculator.
        drift.CalculatorSettings = settings;
        drift.OnDriftEnd += (reason, points) => ended.Add((reason, points));
        drift.Init(car);
    }

    /// <summary>
    /// The wall is 1 m thick around 3.6, so its near face stands 3.1 m to the side. At 2000 m it is
    /// long enough for the whole slide.
    /// </summary>
    private static void Wall()
    {
        var wall = new SceneObject("Wall");
        wall.Transform.Position = new Vector3(3.6f, 2, 0);
        wall.Add<BoxCollider>(box => box.Size = new Vector3(1, 4, 2000));
    }

    /// <summary>
    /// Curves of a constant 1 leave the points to the plain numbers of the settings. Each call
    /// makes a new object, so a test may change its own.
    /// </summary>
    private static DriftCalculatorSettings Plain() => new() { multiplierDeltaCurve = Curve.Constant(1), speedMultiplierCurve = Curve.Constant(1) };
}
