/*
 * Builds the roadside card that offers a task and turns clicks or key presses on it into requests
 * to TaskManager. Make lays out the controls once. TaskSystemUI then activates the panel and calls
 * UpdatePanel and SetBeginTaskButtonEnabled in that order, because the second reads the Config
 * that the first stores. ShowTimeToStart brings up the gathering bar, which the next UpdatePanel
 * hides again.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>What waits in a ring of light: the task, what it pays, and the button that takes it.</summary>
public abstract class TaskInfoPanel : Component
{
    protected const float Width = MedalList.PanelWidth;

    private Label taskName = null!, taskDescription = null!, icon = null!;
    private Component inviteButton = null!, buttons = null!, startKey = null!, progress = null!;
    private Label refusal = null!;
    private Progress StartProgressFill = null!;
    private Label secondsLeft = null!;

    /// <summary>
    /// Null until the first UpdatePanel, so neither Content nor SetBeginTaskButtonEnabled may count
    /// on it before then.
    /// </summary>
    protected TaskConfig Config { get; private set; } = null!;

    public virtual void UpdatePanel(TaskConfig taskConfig)
    {
        Config = taskConfig;
        (taskName.Text, taskDescription.Text) = (taskConfig.FullName, taskConfig.Description);
        (icon.Text, icon.Color) = (taskConfig.TaskIcon, taskConfig.GetTaskPointRayColor());
        progress.Object.Active = false;
        // Inviting needs a task for more than one player and a room that is not offline.
        inviteButton.Object.Active = taskConfig.maxPlayers > 1 && !RoomClient.Current.Offline;
    }

    /// <summary>Offers the task, or tells why the player cannot take it here.</summary>
    /// <param name="state">False to show neither, as while the party gathers.</param>
    public virtual void SetBeginTaskButtonEnabled(bool state)
    {
        // A refusal is looked up only when state is true, which gives three outcomes: false hides
        // buttons and message, true without a refusal shows the buttons, and true with one shows
        // only its translated text.
        var reason = state ? Config.Refusal : null;
        buttons.Object.Active = startKey.Object.Active = state && reason is null;
        refusal.Object.Active = reason is not null;
        if (reason is not null) refusal.Text = LocalizationService.Instance.GetTextByKey(reason);
    }

    /// <summary>How long the others may still come.</summary>
    public void ShowTimeToStart(int left, int all)
    {
        progress.Object.Active = true;
        secondsLeft.Text = left.ToString();
        // The cast avoids whole-number division: 3 of 12 seconds fills 0.25 of the bar, not 0. A
        // total of 0 gives an empty bar instead of a division by zero.
        StartProgressFill.Value = all == 0 ? 0 : left / (float)all;
    }

    /// <summary>
    /// Arguments run from left to right, so Content is called after the icon, name and description
    /// exist but before refusal, buttons and progress are assigned. An override must not touch
    /// those.
    /// </summary>
    protected static T Make<T>() where T : TaskInfoPanel, new()
    {
        var made = Column(14, (24, 20), name: typeof(T).Name).OnPanel().Width(Width).Object.Add<T>();
        var card = made.Object.Add<RoadsideCard>();
        return made.Holds(
            Row(14).Holds(
                made.icon = Sign("", Theme.Title),
                made.taskName = Title("", Theme.Caption).With(static label => label.Overflow = Overflow.Shrink).Width(200).Grow(),
                card.Brief(made.startKey = KeyCaps.AtHand(InputManager.Game.Actions.StartTask)),
                card.Opener()),
            card.Body(
                Column(14).Holds(made.taskDescription = Text("", Theme.Small, Theme.Muted, name: "Description").Wrapped(), made.Content()),
                made.refusal = Text("", Theme.Small, Theme.Bad, name: "Refusal").Wrapped().Hidden(),
                made.buttons = Row(12).Holds(
                    KeyCaps.AtHand(InputManager.Game.Actions.StartTask),
                    MainButton("", made.OnStartClickedHandle, "Start the task").Says("startTask").Grow(),
                    made.inviteButton = Row(12, name: "Invite").Holds(
                        KeyCaps.AtHand(InputManager.Game.Actions.InviteTask),
                        IconButton(Icon.Chat, OnInviteClickedHandle, "Invite to the task").Tells("inviteToTask")))),
            made.progress = Row(12, name: "Gathering").Holds(made.secondsLeft = Title("", Theme.Caption), made.StartProgressFill = Progress(1).Grow()).Hidden());
    }

    /// <summary>What this kind of task tells besides its name and pay.</summary>
    protected abstract Component Content();

    /// <summary>
    /// The labels hold copies of translated texts, so a change of language has to fill them again
    /// from the stored Config.
    /// </summary>
    protected override void OnWake() => LocalizationService.Instance.OnChangeLocalization.Add(this, () =>
    {
        if (Running) UpdatePanel(Config);
    });

    // While the panel is open, its keys do nothing else.
    protected override void OnEnabled() => HearFirst(true);
    protected override void OnDisabled() => HearFirst(false);

    protected override void OnFrame()
    {
        // Hidden buttons also silence the keys, as while a party gathers or a refusal shows. If
        // both keys are heard in one frame, only the start counts.
        if (!buttons.Object.Active || UIObject.instance is not { } hud) return;
        if (hud.Hears(InputManager.Game.Actions.StartTask)) OnStartClickedHandle();
        else if (inviteButton.Object.Active && hud.Hears(InputManager.Game.Actions.InviteTask)) OnInviteClickedHandle();
    }

    /// <summary>
    /// With false both keys lose their priority, whatever state the invite button is in.
    /// </summary>
    private void HearFirst(bool isShown)
    {
        var keys = InputManager.Game.Actions;
        keys.StartTask.GoesFirst = isShown;
        keys.InviteTask.GoesFirst = isShown && inviteButton.Object.Active;
    }

    private static void OnInviteClickedHandle()
    {
        TaskManager.Instance!.OnTaskPointRequestInviteToTask();
        UIObject.instance?.PlayButtonClip();
    }

    /// <summary>
    /// On a false answer the buttons go and no refusal takes their place. The click sounds either
    /// way.
    /// </summary>
    private void OnStartClickedHandle()
    {
        // If the task can begin, its party shows the panel as it needs it.
        if (!TaskManager.Instance!.OnTaskPointRequestTaskBeginning()) SetBeginTaskButtonEnabled(false);
        UIObject.instance?.PlayButtonClip();
    }
}
