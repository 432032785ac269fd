using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Shell.Training;

/// <summary>The steps of a newcomer's training in his garage. The class that sees him reach a milestone sets the next step.</summary>
public static class LearningStep
{
    /// <summary>The training has not begun, or is finished.</summary>
    public const int None = -1;
    public const int NewPlayer = 0;
    public const int BuyCar = 1;
    public const int FirstCar = 2;
    public const int TaskDone = 3;
    public const int RareKey = 4;
    /// <summary>Nothing in the game leads here: after the rare key comes <see cref="FirstChest"/>, and after that <see cref="None"/>.</summary>
    public const int Extension = 5;
    public const int FirstChest = 6;
}

/// <summary>What is shown while a step is the current one.</summary>
public sealed class LearningStepHelper
{
    public List<SceneObject> helpers = [];
}

/// <summary>
/// Leads a newcomer by the hand: keeps his step and shows what belongs to it. It knows no milestone itself. The step outlives the garage, and each
/// account of this computer has its own.
/// </summary>
public sealed partial class LearningController : Component
{
    /// <summary>The event of all reports about a newcomer's way.</summary>
    public const string Funnel = PlayfabController.NewcomersEvent;

    /// <summary>The tool that the list of tools begins with. The hint to take one is shown there.</summary>
    private const int TaughtExtension = (int)GarageExtension.BalancingStand;
    private const string KeyInShop = "FirstEnterStoreWithFirstRareKey";

    private static LearningController? known;
    private static int currentStepId = LearningStep.None;

    private LearningStepHelper[] learningSteps = [];
    private IGarageScreens? screens;

    static LearningController()
    {
        Loop.Restarted += static () => (currentStepId, trackingId) = (LearningStep.None, NoRoom);
        // Lets a script skip the training.
        PlayCommands.Add("learned", static async command => (await command.Need(static () => Instance, "garage"))?.SetStep(LearningStep.None));
    }

    public static LearningController? Instance => known.Alive();

    public static int CurrentStep => currentStepId;

    /// <summary>The step that the player has reached, even before the garage shows it.</summary>
    public static int StoredStep => Store.Main.GetInt(PlayfabController.TrainingKey, LearningStep.None);

    /// <summary>Remembers a step without showing it yet: away from the garage, or while it opens.</summary>
    public static void SetStepStatic(int stepId)
    {
        Store.Main.Set(PlayfabController.TrainingKey, stepId);
        Store.Main.Save();
        currentStepId = stepId;
    }

    /// <summary>Goes on to a step, and shows it at once if the garage can.</summary>
    public void SetStep(int stepId)
    {
        var before = currentStepId;
        SetStepStatic(stepId);
        // "None" is also set whenever the garage of a trained player opens, so only the end of this one step is reported. FirstChest reports its own.
        if (stepId != LearningStep.None || before == LearningStep.Extension) PlayfabController.ReportAppMetricaEvent(Funnel, "stepId", stepId);
        SetStepVisibility(before, false);
        if (CanShowWithoutCheck(stepId)) SetStepVisibility(stepId, true);
    }

    public void SetStepVisibility(int stepId, bool value)
    {
        if (stepId < 0 || stepId >= learningSteps.Length) return;
        foreach (var helper in learningSteps[stepId].helpers)
            if (!helper.IsDestroyed) helper.Active = value;
    }

    /// <summary>Shows something of another screen with a step from now on.</summary>
    public void AddHelperToStep(SceneObject helper, byte stepId)
    {
        learningSteps[stepId].helpers.Add(helper);
        helper.Active = stepId == currentStepId;
    }

    /// <summary>False for the step of the rare key, whose advice is shown on the main screen only.</summary>
    public static bool CanShowWithoutCheck(int stepId) => stepId != LearningStep.RareKey;

    protected override void OnWake()
    {
        known = this;
        Identity.Loaded.Add(this, OnAllUserDataLoaded);
        CarPark.ExtensionsLoaded.Add(this, OnExtensionsLoaded);
    }

    protected override void OnStart()
    {
        screens = Current<IGarageScreens>.It;
        screens?.Switched.Add(this, OnScreenSwitched);
        Current<IExtensionsMenu>.It?.Switched.Add(this, OnExtensionSwitched);
        OnAllUserDataLoaded();
    }

    protected override void OnDestroyed()
    {
        if (known == this) known = null;
    }

    private void OnAllUserDataLoaded()
    {
        SetStep(StoredStep);
        OnExtensionsLoaded();
        OnScreenSwitched(screens?.CurrentScreen ?? ScreenId.Main, ScreenId.Main);
    }

    private void OnScreenSwitched(int screenId, int prevScreenId)
    {
        switch (currentStepId)
        {
            case LearningStep.RareKey:
                SetStepVisibility(LearningStep.RareKey, screenId == ScreenId.Main);
                if (screenId == ScreenId.Shop && Purse.Now.RareKeys > 0) ReportOnce(KeyInShop, "");
                break;
            case LearningStep.FirstChest when screenId == ScreenId.DetailCards:
                // One card is the one to fit; with more the player has to choose.
                Show(LearningStep.FirstChest, ChooseCard, Current<IDetailsMenu>.It is { CardCount: > 1 });
                break;
            case LearningStep.FirstChest when screenId == ScreenId.ChestContent:
                Show(LearningStep.FirstChest, InstallCard, true);
                break;
        }
    }

    // The player has learned this once he has any tool, whichever he chose.
    private void OnExtensionsLoaded()
    {
        if (currentStepId == LearningStep.Extension && CarPark.Now.Extensions.Count > 0) SetStep(LearningStep.None);
    }

    private void OnExtensionSwitched(int extId)
    {
        if (currentStepId == LearningStep.Extension) Show(LearningStep.Extension, BuyExtension, extId == TaughtExtension);
    }

    /// <param name="helper">The place of the advice among those of its step.</param>
    private void Show(int step, int helper, bool value)
    {
        if (learningSteps.ElementAtOrDefault(step)?.helpers.ElementAtOrDefault(helper) is { IsDestroyed: false } shown) shown.Active = value;
    }

    private static bool ReportOnce(string key, object? value)
    {
        if (Store.Main.Has(key)) return false;
        Store.Main.Set(key, true);
        PlayfabController.ReportAppMetricaEvent(Funnel, key, value);
        return true;
    }
}
