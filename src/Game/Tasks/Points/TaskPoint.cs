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

    /// <summary>Who has driven in is not out again for a wheel's width.</summary>
    private const float Sill = 2;

    /// <summary>From so far outside its light still fills a picture.</summary>
    private const float Glare = 4;

    private SceneObject lights = null!;
    private RayVFX circle = null!;
    private TaskPointBooster booster = null!;

    public TaskPointDesign Design { get; set; } = new();
    public IReadOnlyList<TaskConfig> TaskConfigs { get; set; } = [];

    /// <summary>The same for all players of the room.</summary>
    public int PointIndex { get; set; }

    /// <summary>Of the tasks, the one that is offered; -1 for none.</summary>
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
        // White outshines all other colours: at full strength it would be a wall.
        ShowCircle(CircleRadius, OrvoSettings.Instance.taskPointWhiteColor.WithAlpha(0.45f));
        booster.Object.Active = true;
        // Who has won all that there is to win needs no light to find the way.
        booster.Show(offered, offered is not Challenges.ChallengeTaskConfig || !RecordsManager.HasMedal(offered.TaskRecordsKey, Medal.Gold));
    }

    /// <summary>Who stands in the ring is not blinded by its light.</summary>
    /// <param name="hasRing">On a photograph the ring would be a wall before the car.</param>
    public void Light(bool isVisited, bool hasRing = true)
    {
        if (CurrentTaskIndex >= 0) (booster.Object.Active, circle.Object.Active) = (!isVisited, hasRing);
    }

    /// <summary>While a party gathers it is nothing but a ring, as wide as the party may stand.</summary>
    public void Gather()
    {
        SetActive(true);
        booster.Object.Active = false;
        ShowGathering(isInside: true);
    }

    public void ShowGathering(bool isInside) => ShowCircle(Design.PartyGatheringRadius,
        isInside ? OrvoSettings.Instance.taskPointGreenColor : OrvoSettings.Instance.taskPointRedColor);

    /// <param name="wasInside">Whether the car was there a moment ago.</param>
    public bool Holds(Vector3 car, bool wasInside) => Vector3.Distance(car, Position) < CircleRadius + (wasInside ? Sill : 0);

    protected override void OnWake()
    {
        lights = new SceneObject("Lights", Object);
        circle = new SceneObject("Circle", lights).Add<RayVFX>();
        booster = new SceneObject("Booster", lights).Add<TaskPointBooster>();
        SetActive(false);
    }

    // Whoever photographs from within the ring would see nothing but its light.
    protected override void OnFrame() => lights.Active = Current<IPhotoMode>.It is not { IsOpen: true } || Camera.Main is not { } eye
        || Vector3.Distance(eye.Transform.Position, Position) > CircleRadius + Glare;

    private void ShowCircle(float radius, Color color)
    {
        circle.Object.Active = true;
        circle.SetSettings(color, RayVFX.Zone);
        circle.Transform.LocalScale = new Vector3(radius, 1, radius);
    }
}

/// <summary>What is offered, over the place where it is.</summary>
public sealed class TaskPointBooster : Component
{
    private const float SignHeight = 8.2f, SignSize = 2.2f, WordsHeight = 6.2f, WordsSize = 0.85f;

    /// <summary>Metres: nearer than that the words grow no more on the screen, and where the task's card says it all they are gone.</summary>
    private const float WordsGrowTo = 40, WordsEndAt = 15;

    private Text3D sign = null!, words = null!;
    private RayVFX ray = null!;
    private TaskConfig? shown;

    /// <param name="hasRay">Seen from afar.</param>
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
