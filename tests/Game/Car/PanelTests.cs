/*
 * Checks the panels over a car: how they are made on demand, placed, scaled, faded behind one
 * another and hidden by emojis. The test runner makes a new object for each test, so each has its
 * own RoomCar, and Fit must give that car's CarUIController its places before panels are asked
 * for. Where a result depends on time, frames are played between the change and the check.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Panels;

namespace Orvo.Tests.Game.Car;

/// <summary>What stands over cars.</summary>
public sealed class PanelTests : FreshGame
{
    private readonly RoomCar car;

    public PanelTests() => car = new SceneObject("Car").Add<RoomCar>();

    private CarUIController Panels => car.CarUI;

    [Fact]
    public void Each_kind_of_panel_is_made_once()
    {
        Fit();
        var name = Panels.PlayerNamePanel;
        Assert.Same(name, Panels.PlayerNamePanel);
        Assert.Same(name, Panels.GetPanelOfType<PlayerNamePanel>());
        // The crown's panel is a bomb's panel too, but not the one that is asked for.
        _ = Panels.CrownUIPanelLocalPlayer;
        Assert.Null(Panels.GetPanelOfType<BombUIPanelLocalPlayer>());
        // Nothing is registered for the private Unknown type, so making it fails, and the message
        // ends with the path formed from the type's name.
        Assert.EndsWith("CarUIPanels/Unknown", Assert.Throws<InvalidOperationException>(Panels.GetOrCreatePanelOfType<Unknown>).Message);
    }

    [Fact]
    public void The_canvases_stand_where_the_car_wants_them_and_turn_to_the_camera()
    {
        var eye = new SceneObject("Camera").Add<Camera>().Transform;
        Fit();
        // The right canvas mirrors the left one, whose place the car gives.
        Assert.Equal(new Vector3(1.4f, 1, 0), Panels.RightCanvas.Transform.LocalPosition);
        // The scale is level up to 10 metres, has more than tripled at 300, and no longer grows
        // from 1000 on.
        var near = ScaleFrom(8);
        Assert.Equal(near, ScaleFrom(10));
        Assert.True(ScaleFrom(300) > 3 * near);
        Assert.Equal(ScaleFrom(1000), ScaleFrom(2000));
        // The camera stands on the negative z side, so a canvas that can be read from there points
        // its forward axis away from it, along positive z. The limit of 0.99 allows about 8
        // degrees.
        Assert.True(Vector3.Dot(Panels.TopCanvas.Transform.Forward, Vector3.UnitZ) > 0.99f);

        // The name over the player's own car does not grow with the distance.
        car.IsMine = true;
        // The panels are set up again after the owner has changed, so that what follows is
        // measured on the player's own car.
        Fit();
        var own = ScaleFrom(8);
        Assert.Equal(own, ScaleFrom(300));

        float ScaleFrom(float metres)
        {
            // The camera is moved straight back from the canvas at its own height, so the distance
            // is exactly the given metres. The scale follows only when a frame is played.
            eye.Position = Panels.TopCanvas.Transform.Position - Vector3.UnitZ * metres;
            Play();
            return Panels.TopCanvas.Transform.LocalScale.X;
        }
    }

    /// <summary>
    /// The rows lie on both sides of each step but one: 9 gives frame 1 and 10 gives 2, 39 gives 4
    /// and 40 gives 5. Level 300 shows that 5 is the last frame.
    /// </summary>
    [Theory]
    [InlineData(0, 1), InlineData(9, 1), InlineData(10, 2), InlineData(19, 2), InlineData(20, 3), InlineData(39, 4), InlineData(40, 5), InlineData(300, 5)]
    public void Popularity_earns_a_frame(int level, int frame) => Assert.Equal($"Frame{frame}", NamePlate.FrameFor(level));

    [Fact]
    public void A_name_behind_another_one_fades_until_it_can_be_read()
    {
        // The camera is 10 metres from the first car and as high as the names, so a car further
        // along z has its name behind the first one.
        new SceneObject("Camera").Add<Camera>().Transform.Position = new Vector3(0, 2, -10);
        Fit();
        var near = Panels.PlayerNamePanel;
        var other = new SceneObject("Other car").Add<RoomCar>();
        // The places are the same as in Fit, so both names hang equally high and only the position
        // of the cars decides whether they overlap.
        other.CarUI.Init(other, new CarConfig("WREN") { uiElementsPoints = [At(-1.4f, 1, 0), At(0, 2, 0), At(0, 1.2f, 1.5f)] });
        var far = other.CarUI.PlayerNamePanel;
        other.Transform.Position = new Vector3(0.3f, 0, 8);
        PlaySeconds(0.5);
        Assert.Equal((1, 0), (Seen(near), Seen(far)));
        // Now 9 metres aside at a depth of 18, about 27 degrees off the first name, so both can be
        // read.
        other.Transform.Position = new Vector3(9, 0, 8);
        PlaySeconds(0.5);
        Assert.Equal((1, 1), (Seen(near), Seen(far)));
        // The name of the nearer car is the one to read.
        other.Transform.Position = new Vector3(0, 0, -3);
        PlaySeconds(0.5);
        Assert.Equal((0, 1), (Seen(near), Seen(far)));

        // The alpha is that of the whole name plate: 1 is fully seen, 0 faded out.
        static float Seen(PlayerNamePanel name) => name.Object.FirstInChildren<NamePlate>()!.Object.Get<Group>()!.Alpha;
    }

    [Fact]
    public void Emojis_come_one_after_the_other_and_then_the_trophy_returns_over_its_bearer()
    {
        Fit();
        var trophy = new Trophy();
        Current<ITrophyMatch>.It = trophy;
        foreach (var bears in (bool[])[true, false])
        {
            // In the first round the crown panel is the marked one and must come back after the
            // emojis. In the second nothing is marked, so it stays hidden although it was active
            // before.
            trophy.Marked = bears ? Panels.CrownUIPanelRemotePlayer : null;
            Panels.CrownUIPanelRemotePlayer.SetActive(true);
            Panels.EmojiUIPanel.Enqueue(3);
            Panels.EmojiUIPanel.Enqueue(5);
            Assert.False(Panels.CrownUIPanelRemotePlayer.Object.Active);
            Assert.Equal(3, Panels.EmojiUIPanel.activeEmojiId);
            // The pause is longer than one emoji lasts but shorter than two, so the first wait
            // leads from 3 to 5 and the second to -1, which means that none is shown.
            PlaySeconds(2.2);
            Assert.Equal(5, Panels.EmojiUIPanel.activeEmojiId);
            PlaySeconds(2.2);
            Assert.Equal((-1, false), (Panels.EmojiUIPanel.activeEmojiId, Panels.EmojiUIPanel.Object.Active));
            Assert.Equal(bears, Panels.CrownUIPanelRemotePlayer.Object.Active);
        }

        // Panels that are hidden while emojis are shown, with more of them waiting, start afresh.
        trophy.Marked = Panels.CrownUIPanelRemotePlayer;
        for (var i = 0; i < 6; i++) Panels.EmojiUIPanel.Enqueue(3);
        Panels.Object.Active = false;
        Panels.Object.Active = true;
        Assert.Equal((-1, true), (Panels.EmojiUIPanel.activeEmojiId, Panels.CrownUIPanelRemotePlayer.Object.Active));
        // One emoji was showing and five were waiting. That this one appears at once proves that
        // none of them is left in the queue.
        Panels.EmojiUIPanel.Enqueue(5);
        Assert.Equal(5, Panels.EmojiUIPanel.activeEmojiId);
    }

    [Theory]
    // Whether the panel is the player's own, its gears, how many win, and whether he hunts; then whether count, lock and bar are seen.
    [InlineData(true, 0, 10, true, false, true, false)]
    [InlineData(true, 4, 10, false, true, false, true)]
    [InlineData(false, 2, 10, true, false, false, false)]
    [InlineData(false, 4, 10, false, true, false, false)]
    public void A_hunt_panel_shows_gears_or_a_lock(bool isMine, int gears, int toWin, bool isHunter, bool hasCount, bool hasLock, bool hasBar)
    {
        Fit();
        var panel = Panels.HuntCarUILocalPanel;
        // In these rows the count is seen when he does not hunt, the lock when he hunts and the
        // panel is his own, and the bar when he does not hunt and the panel is his own.
        panel.UpdatePanel(isMine, gears, toWin, isHunter);
        Assert.Equal((hasCount, hasLock, hasBar), (Part<Label>("count").Enabled, Part<Label>("lock").Enabled, Part<Image>("fill").Enabled));

        T Part<T>(string name) where T : Component => panel.Object.GetInChildren<T>(hidden: true).Find(part => part.Object.Name == name)!;
    }

    /// <summary>
    /// The order of the places matters: the first is the left canvas's, and its x of -1.4 becomes
    /// 1.4 for the right one.
    /// </summary>
    private void Fit() => Panels.Init(car, new CarConfig("WREN") { uiElementsPoints = [At(-1.4f, 1, 0), At(0, 2, 0), At(0, 1.2f, 1.5f)] });

    private static TRS At(float x, float y, float z) => new(new Vector3(x, y, z), Quaternion.Identity);

    private sealed class Unknown : CarUIPanel;

    private sealed class Trophy : ITrophyMatch
    {
        public CarUIPanel? Marked { get; set; }
        public string Emblem => "Crown";
        public bool Shows(CarUIPanel panel) => panel == Marked;
    }
}
