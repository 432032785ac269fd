using System.Globalization;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>How many gears the player has in a hunt; the hunter has a lock in their place.</summary>
public class HuntUIPanelLocalPlayer : CarUIPanel
{
    private const int NoTeam = 0, BlueTeam = 2;

    private readonly Color green = Theme.Good, red = Theme.Bad, white = Color.White, lightGreen = Color.Hex("#A8F0CB");
    private Label lockIcon = null!, gearIcon = null!, teamIcon = null!, gearsCountText = null!;
    private Image progressBarImage = null!, bg = null!;
    /// <summary>The count at which the panel last jumped; <see cref="shownCount"/> is the one that stands on it.</summary>
    private int oldValue;
    private int shownCount;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.LeftCanvas);
    }

    /// <summary>Fills the ring round the count: 0 to 1, where 1 means enough gears to win.</summary>
    public void SetProgressbarFillAmount(float value) => progressBarImage.Amount = value;

    /// <param name="isMinePanel">It stands beside the player's own car.</param>
    /// <param name="team">0 for none, 1 red, 2 blue.</param>
    public void UpdatePanel(bool isMinePanel, int gearsCount, int gearsToWin, bool isHunter, int team = NoTeam)
    {
        var isWinner = gearsCount >= gearsToWin;
        if (gearsCount != shownCount) gearsCountText.Text = (shownCount = gearsCount).ToString(CultureInfo.InvariantCulture);
        gearsCountText.Enabled = !isHunter;
        lockIcon.Enabled = isHunter && isMinePanel;
        gearIcon.Enabled = !isHunter;
        progressBarImage.Enabled = isMinePanel && !isHunter;
        if (isMinePanel)
        {
            gearsCountText.Color = gearIcon.Color = progressBarImage.Color = isHunter ? red : isWinner ? green : lightGreen;
            if (!isHunter && gearsCount != oldValue)
            {
                EnableAnimatorGearsTrigger(isWinner ? "gearsToWin" : "gears");
                oldValue = gearsCount;
            }
        }
        else
        {
            gearsCountText.Color = gearIcon.Color = isWinner ? green : white;
            // Another player who is the hunter has a sign of his own over his car.
            bg.Object.Active = !isHunter;
        }
        if (team == NoTeam || teamIcon.Enabled) return;
        teamIcon.Enabled = true;
        teamIcon.Color = team == BlueTeam ? new Color(0.3537736f, 0.4489521f, 1) : new Color(1, 0.3254717f, 0.3254717f);
    }

    /// <summary>Lets the count jump; "gearsToWin" jumps higher than "gears".</summary>
    public void EnableAnimatorGearsTrigger(string trigger)
    {
        var height = trigger == "gearsToWin" ? 0.7f : 0.3f;
        Tween.StopAll(gearsCountText);
        Tween.Run(0.5f, t => gearsCountText.Transform.LocalScale = new Vector3(1 + height * MathF.Sin(t * MathF.PI)), gearsCountText);
    }

    internal void Build()
    {
        this.Size(190, 190).Pin(Place.Middle).Holds(
            bg = Shape(Color.Clear, name: "bg").Fill().Holds(
                Dial.Ring(190, lightGreen, out progressBarImage),
                gearIcon = Sign(Icon.Settings, 56, name: "gear").Pin(Place.Middle, 0, 34),
                lockIcon = Sign(Icon.Lock, 92, red, "lock").Pin(Place.Middle),
                gearsCountText = Title("0", 84, align: Align.Middle, name: "count").Pin(Place.Middle, 0, -26)),
            teamIcon = Sign(Icon.Flag, 60, name: "team").Pin(Place.TopRight, 6, 6));
        lockIcon.Enabled = teamIcon.Enabled = false;
        progressBarImage.Amount = 0;
    }
}

/// <summary>How many gears another player has.</summary>
public sealed class HuntUIPanelRemotePlayer : HuntUIPanelLocalPlayer
{
    public override bool YieldsToEmoji => true;
    public override bool IsDue => Current<ITrophyMatch>.It?.Shows(this) == true;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.TopCanvas);
        this.Pin(Place.Middle, 0, 165);
        Transform.LocalScale = new Vector3(0.7f, 0.7f, 1);
        Transform.ToFirst();
    }
}
