using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Tasks.Records;
using Orvo.Game.Widgets;

namespace Orvo.Game.Tasks.Points;

/// <summary>A ring of light on the road, in which a task is offered, and a column above it that is seen from afar.</summary>
public sealed class TaskPoint : Component
{
    /// <summary>Metres.</summary>
    public const float CircleRadius = 5;

    /// <summary>Metres by which a car has to leave the ring before it counts as outside.</summary>
    private const float Sill = 2;

    /// <summary>Metres outside the ring from which its light would still fill a photograph.</summary>
    private const float Glare = 4;

    private SceneObject lights = null!;
    private RayVFX circle = null!;
    private TaskPointBooster booster = null!;

    public TaskPointDesign Design { get; set; } = new();
    public IReadOnlyList<TaskConfig> TaskConfigs { get; set; } = [];

    /// <summary>The same for all players of the room.</summary>
    public int PointIndex { get; set; }

    /// <summary>The number of the offered task; -1 for none.</summary>
    public int CurrentTaskIndex { get; private set; } = -1;

    public TaskConfig? CurrentTaskConfig => CurrentTaskIndex < 0 ? null : TaskConfigs[CurrentTaskIndex];
    public Vector3 Position => Transform.Position;

    public void SetActive(bool isActive) => Object.Active = isActive;

    /// <summary>Offers a task, or none.</summary>
    public void Offer(int task)
    {
        CurrentTaskIndex = task >= 0 && task < TaskConfigs.Count ? task : -1;
        SetActive(CurrentTaskIndex >= 0);
        if (CurrentTaskConfig is not { } offered) return;
        // White at full strength would hide the road.
        ShowCircle(CircleRadius, OrvoSettings.Instance.taskPointWhiteColor.WithAlpha(0.45f));
        booster.Object.Active = true;
        // No column of light for a challenge whose gold the player has won.
        booster.Show(offered, offered is not Challenges.ChallengeTaskConfig || !RecordsManager.HasMedal(offered.TaskRecordsKey, Medal.Gold));
    }

    /// <summary>Hides the column of light and the sign from a player who stands in the ring.</summary>
    /// <param name="hasRing">False while nothing is offered to the player, as in photo mode, where the ring would hide his car.</param>
    public void Light(bool isVisited, bool hasRing = true)
    {
        if (CurrentTaskIndex >= 0) (booster.Object.Active, circle.Object.Active) = (!isVisited, hasRing);
    }

    /// <summary>While a party gathers, only a ring is shown, as wide as the party may stand.</summary>
    public void Gather()
    {
        SetActive(true);
        booster.Object.Active = false;
        ShowGathering(isInside: true);
    }

    public void ShowGathering(bool isInside) => ShowCircle(Design.PartyGatheringRadius,
        isInside ? OrvoSettings.Instance.taskPointGreenColor : OrvoSettings.Instance.taskPointRedColor);

    /// <param name="wasInside">Whether the car was there a moment ago.</param>
    public bool Contains(Vector3 car, bool wasInside) => Vector3.Distance(car, Position) < CircleRadius + (wasInside ? Sill : 0);

    protected override void OnWake()
    {
        lights = new SceneObject("Lights", Object);
        circle = new SceneObject("Circle", lights).Add<RayVFX>();
        booster = new SceneObject("Booster", lights).Add<TaskPointBooster>();
        SetActive(false);
    }

    // A photograph taken inside the ring would show nothing but light.
    protected override void OnFrame() => lights.Active = Current<IPhotoMode>.It is not { IsOpen: true } || Camera.Main is not { } eye
        || Vector3.Distance(eye.Transform.Position, Position) > CircleRadius + Glare;

    private void ShowCircle(float radius, Color color)
    {
        circle.Object.Active = true;
        circle.SetSettings(color, RayVFX.Zone);
        circle.Transform.LocalScale = new Vector3(radius, 1, radius);
    }
}

/// <summary>The name and sign of the offered task, over its place.</summary>
public sealed class TaskPointBooster : Component
{
    private const float SignHeight = 8.2f, SignSize = 2.2f, WordsHeight = 6.2f, WordsSize = 0.85f;

    /// <summary>Metres from which the words stop growing on the screen, and from which they are hidden, as the task's card says the same.</summary>
    private const float WordsGrowTo = 40, WordsEndAt = 15;

    private Text3D sign = null!, words = null!;
    private RayVFX ray = null!;
    private TaskConfig? shown;

    /// <param name="hasRay">Whether it has the column of light that is seen from afar.</param>
    public void Show(TaskConfig task, bool hasRay)
    {
        var color = task.GetTaskPointRayColor();
        shown = task;
        sign.Text = task.TaskIcon;
        ShowWords();
        ray.SetSettings(color, RayVFX.Beacon);
        ray.Object.Active = hasRay;
    }

    private void ShowWords()
    {
        if (shown is not { } task) return;
        var silver = task.rewardTable.elements.SelectMany(static row => row.rewards).Where(static reward => reward.currency == Currency.SL).Max(static reward => reward.rewardAmount);
        words.Text = string.Format(LocalizationService.Instance.GetTextByKey("taskSign"), task.KindName, RollingNumber.Grouped(silver));
    }

    protected override void OnWake()
    {
        ray = new SceneObject("Ray", Object).Add<RayVFX>();
        sign = Write("Sign", SignHeight, SignSize);
        sign.Font = "uno-fluentui-assets";
        words = Write("Words", WordsHeight, WordsSize);
        LocalizationService.Instance.OnChangeLocalization.Add(this, ShowWords);
    }

    protected override void OnFrame()
    {
        if (Camera.Main is not { } eye) return;
        var distance = Vector3.Distance(eye.Transform.Position, words.Transform.Position);
        words.Object.Active = distance > WordsEndAt;
        words.Transform.LocalScale = new Vector3(Math.Min(1, distance / WordsGrowTo));
    }

    private Text3D Write(string name, float height, float size)
    {
        var thing = new SceneObject(name, Object);
        thing.Transform.LocalPosition = new Vector3(0, height, 0);
        return MarkerText.Add(thing, text => (text.Size, text.FacesCamera) = (size, true));
    }
}
