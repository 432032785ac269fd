using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// What others switch on a car that is built: lamps, lids, plates, neon, and how carefully it is drawn.
public sealed partial class CarSkin
{
    /// <summary>The name of the material of cabin parts that are seen from outside only.</summary>
    public const string Lining = "Cars_Lining";

    private const string HoodTag = "Hood", HeadlightTag = "HL";

    /// <summary>What hides the glare of lamps from the player. A player who looks out of a car is dazzled through its glass.</summary>
    private const int TarvoLightsOccludersLayerMaskThirdPerson = Layers.All, TarvoLightsOccludersLayerMaskFirstPerson = ~(1 << GameLayers.CarCollider);

    /// <summary>What is drawn of the car when it is near.</summary>
    private readonly List<MeshRenderer> highQualityRenderers = [];
    /// <summary>What stands for it from afar.</summary>
    private readonly List<MeshRenderer> lowQualityRenderers = [];
    private List<MovablePart> hoodMovableParts = [];
    private List<MovablePart> headlightsMovableParts = [];
    private PlateText[] plates = [];
    private MirrorGlass[] mirrors = [];
    private SceneObject? rearView;
    private ProjectorInstance? projector;
    private bool hoodStateCache;
    private bool realtimeLightAllowedByTuning = true;
    /// <summary>The renderers may be switched by how near the car is; not while it is hidden.</summary>
    private bool qualityControlEnabled = true;
    private bool isSeenFromInside;

    /// <summary>The car is hidden, and something else is shown in its place.</summary>
    public bool IsHidden => !qualityControlEnabled;

    /// <summary>The headlamps may really light the road.</summary>
    public bool UseRealtimeLightsSource { get; private set; }

    /// <summary>The light of the headlamps: their own, until the driver picks another.</summary>
    public Color LightColor
    {
        get => PickedLight ?? CarConfig.HeadlightsColorOf(Look.Parts);
        set => PickedLight = value;
    }

    /// <summary>The colour that the driver picked for the headlamps; none leaves them as they were made.</summary>
    public Color? PickedLight
    {
        get;
        set
        {
            field = value;
            LightBeam();
        }
    }

    /// <summary>The tail lamps are on even when nothing is pressed.</summary>
    internal bool TailLampsGlow => HasView && UseRealtimeLightsSource;

    /// <summary>Decides whether the headlamps light the road or only shine; settings and the match have a say.</summary>
    public void UpdateRealtimeLightsState()
    {
        UseRealtimeLightsSource = !HasView || !IsSceneView && !IsPlainBySettings && Store.Main.GetBool(SettingKeys.RealtimeLights)
            && Current<ICarMatch>.It is { UseRealtimeLights: true };
        LightBeam();
    }

    /// <summary>Binds the lamps of the present body.</summary>
    public void InitLights()
    {
        if (CarController is not { } car || LightsController is not { } lamps) return;
        lamps.Init(car, this);
        LightBeam();
    }

    /// <summary>Raises hidden headlamps or lowers them.</summary>
    public void SetHeadlightState(bool isOn)
    {
        Move(headlightsMovableParts, isOn);
        LightBeam();
    }

    public void SetHoodOpened(bool isOpened)
    {
        hoodStateCache = isOpened;
        Move(hoodMovableParts, isOpened);
    }

    /// <summary>Puts bonnet and hidden headlamps between closed, 0, and open, 1, without moving them there.</summary>
    public void Open(float share)
    {
        foreach (var part in hoodMovableParts.Concat(headlightsMovableParts)) part.Place(share);
    }

    public void SetActivePlates(bool value)
    {
        foreach (var plate in plates) plate.Object.Active = value;
    }

    /// <summary>Shows the chosen neon, or none.</summary>
    public void UpdateProjector()
    {
        if (body is null) return;
        if (Look.Neon.Kind == 0)
        {
            projector?.Object.Destroy();
            projector = null;
            return;
        }
        if (projector is { IsDestroyed: false } shown && shown.ProjectorType == Look.Neon.Kind)
        {
            if (Look.Neon.Kind == 1) shown.SetColor(Look.Neon.Color);
            return;
        }
        projector = projector.Alive() ?? Template.Create<ProjectorInstance>("Neon/Projector", body.VisualsObject);
        projector?.Init(Look.Neon.Kind, Look.Neon.Color, CarConfig.ProjectorTRS);
    }

    /// <summary>Shows the car in full, or the plain one that stands for it from afar.</summary>
    /// <param name="ignoreQualityControl">Also for a car that is hidden.</param>
    public void SetCarQuality(bool isHighQuality, bool ignoreQualityControl)
    {
        if (IsHidden && !ignoreQualityControl) return;
        // A car with nothing plain to show stays as it is.
        SetRenderersListState(highQualityRenderers, isHighQuality || lowQualityRenderers.Count == 0);
        SetRenderersListState(lowQualityRenderers, !isHighQuality || HasFarTwin);
        if (projector.Alive() is { } neon) neon.Object.Active = isHighQuality;
    }

    public static void SetRenderersListState(IReadOnlyList<MeshRenderer> renderers, bool isEnabled)
    {
        foreach (var renderer in renderers) renderer.Enabled = isEnabled;
    }

    public void SetAllRenderersState(bool isEnabled)
    {
        SetRenderersListState(highQualityRenderers, isEnabled);
        SetRenderersListState(lowQualityRenderers, isEnabled);
        if (projector.Alive() is { } neon) neon.Object.Active = isEnabled;
        foreach (var wheel in CarController?.wheelColliders ?? []) wheel.SetFxEnabled(isEnabled);
    }

    public void EnableAllRenderers()
    {
        qualityControlEnabled = true;
        SetAllRenderersState(true);
        SetCarQuality(true, ignoreQualityControl: false);
        LightsController?.SetActive(true);
    }

    /// <summary>Hides the car whole; nothing but <see cref="EnableAllRenderers"/> shows it again.</summary>
    public void DisableAllRenderers()
    {
        qualityControlEnabled = false;
        SetAllRenderersState(false);
        LightsController?.SetActive(false);
    }

    /// <summary>The view changed: from a seat glass, roof and mirrors differ. A car that is driven follows its player's view by itself.</summary>
    public void OnCameraChanged(Tarvo_Camera.CameraMode cameraMode, bool characterCameraActive)
    {
        isSeenFromInside = cameraMode == Tarvo_Camera.CameraMode.FPS && !characterCameraActive;
        if (isSeenFromInside) ShowAsFineAsOwn();
        ClearWindows();
        ClearView();
        Tarvo_LightsController.SetOccludersLayerMask(
            Tarvo_Camera.Inside is null ? TarvoLightsOccludersLayerMaskThirdPerson : TarvoLightsOccludersLayerMaskFirstPerson);
    }

    protected override void OnViewFrame()
    {
        if (CarController is not { } car) return;
        var isInside = Tarvo_Camera.Inside == car;
        if (isInside != isSeenFromInside)
            OnCameraChanged(isInside ? Tarvo_Camera.CameraMode.FPS : Tarvo_Camera.CameraMode.TPS, characterCameraActive: false);
    }

    /// <summary>The driver looks through the glass, everybody else mostly at it.</summary>
    private void ClearWindows() =>
        materials.Windows.ChangeShader(isSeenFromInside ? "Brenk/CarShaders/CarWindowsInterior" : "Brenk/CarShaders/CarWindows");

    private void ClearView()
    {
        // The cabin fills half of the driver's picture. At low detail, which has no time for that, it does not shine.
        Lamps?.ChangeShader(isSeenFromInside ? "Brenk/CarTexturesInterior" : "Brenk/CarTexturesShader");
        foreach (var part in highQualityRenderers)
            if (part.Material?.Name == Lining) part.Object.Active = !isSeenFromInside;
        foreach (var mirror in mirrors) mirror.Object.Active = isSeenFromInside;
        if (isSeenFromInside) rearView ??= RearView.Add(Object, new Vector3(0, CarConfig.FPCameraPoint.position.y, CarBodyBuilder.BoxOf(CarConfig).Min.Z));
        if (rearView is not null) rearView.Active = isSeenFromInside;
    }

    /// <summary>A merged car has a plain twin for afar, which shows itself by its distance and may always be switched on.</summary>
    private bool HasFarTwin => body is { TotalVertices: > 0 };

    private void LightBeam()
    {
        if (LightsController?.Object.Get<Headbeam>() is { } beam)
            (beam.IsAllowed, beam.Color) = (UseRealtimeLightsSource && realtimeLightAllowedByTuning, LightColor);
        LightsController?.TintHeadlamps(PickedLight);
    }

    private void TakeRenderers()
    {
        highQualityRenderers.Clear();
        lowQualityRenderers.Clear();
        var effects = body?.CarVFX?.Object.GetInChildren<MeshRenderer>(hidden: true).ToHashSet() ?? [];
        foreach (var part in new[] { body?.VisualsObject, wheels?.VisualsObject })
            foreach (var renderer in part?.GetInChildren<MeshRenderer>(hidden: true) ?? [])
                if (!effects.Contains(renderer)) (CarMerger.IsFar(renderer) ? lowQualityRenderers : highQualityRenderers).Add(renderer);
        if (!HasFarTwin && placeholder is not null) lowQualityRenderers.Add(placeholder);
        mirrors = [.. body?.VisualsObject.GetInChildren<MirrorGlass>(hidden: true) ?? []];
        ClearView();
        plates = [.. body?.VisualsObject.GetInChildren<PlateText>(hidden: true) ?? []];
    }

    private void TakeMovableParts()
    {
        hoodMovableParts = Find(HoodTag);
        headlightsMovableParts = Find(HeadlightTag);
        if (!hoodStateCache) return;
        foreach (var part in hoodMovableParts) part.Place(1);

        List<MovablePart> Find(string tag) => body!.MovableParts.FindAll(part => part.Tag.Equals(tag, StringComparison.OrdinalIgnoreCase));
    }

    private static void Move(List<MovablePart> parts, bool isOpen)
    {
        parts.RemoveAll(static part => part.IsDestroyed);
        foreach (var part in parts) part.SetState(isOpen);
    }
}
