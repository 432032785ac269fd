using Autofac;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

public class ScreenKitTests : FreshGame
{
    private readonly List<string> log = [];

    private sealed class Page : PassiveView<Page>;

    private sealed class PagePresenter : PassiveView<Page>.Presenter
    {
        public List<string> Log { get; set; } = [];
        public override void OnViewAwake() => Log.Add("awake");
        public override void OnViewStart() => Log.Add("start");
        public override void OnViewShow() => Log.Add("show");
        public override void OnViewHide() => Log.Add("hide");
        public override void OnViewDestroy() => Log.Add("destroy");
    }

    [Fact]
    public void A_presenter_lives_by_its_view()
    {
        var parent = new SceneObject("parent") { Active = false };
        var view = new SceneObject("page", parent).Add<Page>();
        var presenter = view.PresentedBy<PagePresenter>(made => made.Log = log);
        view.OnVisibleChanged += visible => log.Add($"visible {visible}");
        Play();
        Assert.Empty(log);
        Assert.False(view.IsShown);

        parent.Active = true;
        Play();
        presenter.SetState(true);
        presenter.SetState(false);
        presenter.SetState(false);
        view.Show();
        view.Object.Destroy();
        Assert.Equal(["awake", "show", "visible True", "start", "hide", "visible False", "show", "visible True", "hide", "visible False", "destroy"], log);
        Assert.Null(view.GetPresenter<PagePresenter>());
    }

    private sealed class Rows : Orvo.Game.Widgets.ListView<Label>
    {
        public int Changes { get; private set; }
        protected override void OnChanged() => Changes++;
    }

    [Fact]
    public void A_list_reuses_what_has_waited_longest()
    {
        var made = 0;
        var rows = new SceneObject("rows").Add<Rows>(list =>
        {
            list.Container = new SceneObject("container").Add<Rect>();
            list.ItemPrefab = () => new SceneObject($"row {++made}").Add<Label>();
        });
        var (first, second, third) = (rows.SpawnElement(), rows.SpawnElement(false), rows.SpawnElement());
        Assert.Equal((3, 2), (rows.ItemsCount, rows.GetCountActive()));

        rows.DespawnElement(first);
        rows.DespawnElement(third);
        rows.DespawnElement(third);
        Assert.Same(first, rows.SpawnElement());
        Assert.Equal(2, rows.GetElementIndex(first));

        second.Object.Destroy();
        rows.Clear();
        Assert.Same(third, rows.SpawnElement());
        Assert.Same(first, rows.SpawnElement());
        Assert.Equal((3, 9), (made, rows.Changes));
    }

    [Fact]
    public void A_list_rolls_an_element_to_its_middle()
    {
        var canvas = Canvas.Create("canvas");
        var cells = Enumerable.Range(0, 10).Select(i => Kit.Area(100, 100, $"cell {i}")).ToArray();
        var row = Kit.Row(0);
        foreach (var cell in cells) row.Holds(cell);
        var scroll = Kit.Scroll(row, horizontal: true).Size(400, 100);
        canvas.Holds(scroll);
        var list = scroll.Object.Add<Rows>(made => (made.Container, made.ScrollView) = (row.RectOf(), scroll));
        list.SetScrollPosition(cells[4]);
        Assert.Equal(250, scroll.Offset.X, 1f);
        list.SetScrollPosition(cells[0]);
        Assert.Equal(0, scroll.Offset.X, 1f);

        // The whole way takes two seconds.
        list.SetScrollPositionAnimated(cells[9]);
        PlaySeconds(1.9);
        Assert.InRange(scroll.Offset.X, 500, 599.9f);
        PlaySeconds(0.2);
        Assert.Equal(600, scroll.Offset.X, 1f);

        scroll.Width(1000);
        Play();
        list.SetScrollPosition(cells[5]);
        Assert.Equal(0, scroll.Offset.X);
    }

    [Fact]
    public void Tabs_tell_each_its_state()
    {
        Button[] heads = [Kit.Button("a"), Kit.Button("b"), Kit.Button("c")];
        Canvas.Create("canvas").Holds([.. heads]);
        var tabs = new SceneObject("tabs").Add<TabSwitcher>(made =>
            made.Tabs = [.. heads.Select(head => head.Object.Add<Tab>(tab => (tab.Button, tab.Log) = (head, log)))]);
        Play();
        tabs.Tabs[2].Button.Click();
        Assert.Equal((2, "off off on"), (tabs.ActiveTabIndex, string.Join(' ', log)));
        Assert.Throws<ArgumentOutOfRangeException>(() => tabs.ActiveTabIndex = 3);
        Assert.Equal(2, tabs.ActiveTabIndex);
    }

    private sealed class Tab : BaseTab
    {
        public List<string> Log { get; set; } = [];
        protected override void OnStateChanged(bool state) => Log.Add(state ? "on" : "off");
    }

    [Fact]
    public void Several_presenters_share_a_view()
    {
        var holder = new SceneObject("holder") { Active = false };
        var view = new SceneObject("page", holder).Add<Page>();
        var parts = new[] { "a", "b" }.Select(name => holder.Add<Part>(part => (part.Name, part.Log) = (name, log))).ToArray();
        view.PresentedBy<CompositePresenter<Page>>(made => made.Presenters = [parts[0], null, parts[1]]);
        holder.Active = true;
        Play();
        Assert.Equal(["a show", "b show", "a start", "b start"], log);
        Assert.Throws<InvalidOperationException>(() => view.PresentedBy<PagePresenter>());
    }

    private sealed class Part : PassiveView<Page>.Presenter
    {
        public string Name { get; set; } = "";
        public List<string> Log { get; set; } = [];
        public override void OnViewStart() => Log.Add($"{Name} start");
        public override void OnViewShow() => Log.Add($"{Name} show");
    }

    [Fact]
    public void Screens_find_their_services_in_the_garage_and_in_matches()
    {
        var overlays = AnimationManager.Create();
        using var garage = Build(new GarageUiInstaller());
        using var match = Build(new GameUiInstaller(new SceneObject("loading")));
        Assert.Same(overlays, garage.Resolve<IAnimationService>());
        Assert.IsType<GameAnimationServiceAdapter>(match.Resolve<IAnimationService>());
        Assert.Same(garage.Resolve<IMessageBroker>(), match.Resolve<IMessageBroker>());

        static IContainer Build(Module installer)
        {
            var builder = new ContainerBuilder();
            builder.RegisterModule(installer);
            return builder.Build();
        }
    }
}
