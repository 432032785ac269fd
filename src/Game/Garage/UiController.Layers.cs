using Orvo.Engine.Ui;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

// Screens that lie over others. What is below goes on unseen, and is there as it was left once they close.
public sealed partial class UiController
{
    /// <summary>The garage's own screen is on the first layer, others lie over it. A layer whose screen closes is used again.</summary>
    private readonly List<Layer> layers = [];
    /// <summary>How many screens lie over the garage's own.</summary>
    private int depth;

    /// <summary>
    /// The garage's own screen has changed: its number and the one before. Cars, cameras and the avatar follow this signal, as screens that lie over
    /// others change nothing for them.
    /// </summary>
    public static Signal<int, int> GroundSwitched { get; } = new();

    private Layer Front => layers[depth];

    // The same screen may lie over itself, and has a focus of its own each time.
    private int FocusPlace => depth * 10000 + currentScreenID;

    /// <summary>Goes back from a screen that has nothing more to show: now, or once those over it close.</summary>
    public void Close(int screenId)
    {
        if (currentScreenID == screenId) BackButtonClick();
        else layers.Take(depth).FirstOrDefault(layer => layer.Screen == screenId)?.HasEnded = true;
    }

    /// <summary>Makes room for a screen over the open one.</summary>
    private void Cover()
    {
        Front.Leave(currentScreenID, title.Text);
        if (++depth == layers.Count) layers.Add(new Layer(space));
        Front.SetVisible(true);
    }

    /// <summary>Closes the uppermost screen, and returns to the one below it.</summary>
    private void Uncover()
    {
        var from = currentScreenID;
        Front.Close();
        depth--;
        currentScreenID = Front.Screen;
        ShowHeader();
        title.Text = Front.Title;
        Focus.Enter(FocusPlace);
        Front.Return();
        if (Front is { IsOutdated: true, Visit: { } shown } && shown.Screen == currentScreenID) Show(shown);
        else Front.Renew();
        if (currentScreenID != from) Announce(from);
        if (!Front.HasEnded) return;
        Front.HasEnded = false;
        GoBack();
    }

    /// <summary>Leaves the garage's own screen, and closes all that lie over it.</summary>
    /// <param name="pushToStack">Whether the way back leads through all of them.</param>
    private void LeaveGround(bool pushToStack)
    {
        LeaveChoice();
        Front.Leave(currentScreenID, "");
        if (pushToStack)
            foreach (var layer in layers.Take(depth + 1).Where(static layer => !layer.HasEnded)) uiStack.Push(layer.Screen);
        for (; depth > 0; depth--) Front.Close();
        // The first layer belongs to another screen from now on.
        Front.HasEnded = false;
        Front.SetVisible(true);
    }

    private sealed class Layer
    {
        private readonly Rect place = Area(name: "Layer").Fill();
        private readonly Group group;
        private Control? focused;

        public Layer(Component space)
        {
            group = place.Object.Add<Group>();
            space.Holds(place);
        }

        public Dictionary<Type, Component> Parts { get; } = [];

        /// <summary>Parts that were laid out in another language: they are made anew when they open the next time.</summary>
        public HashSet<Type> Outdated { get; } = [];
        public bool IsOutdated => Outdated.Any(type => Parts[type].Object.Active);

        /// <summary>What the parts were told when its screen opened.</summary>
        public ScreenVisit? Visit { get; set; }

        /// <summary>The number of its screen when another one came over it.</summary>
        public int Screen { get; private set; }
        /// <summary>The title of that screen.</summary>
        public string Title { get; private set; } = "";

        /// <summary>The screen has nothing more to show, and closes once those over it have closed.</summary>
        public bool HasEnded { get; set; }

        public Component PartOf(Type type)
        {
            if (Parts.TryGetValue(type, out var made))
            {
                if (!Outdated.Remove(type)) return made;
                made.Object.Destroy();
            }
            var part = Area(name: type.Name).Fill();
            place.Holds(part);
            return Parts[type] = part.Object.Add(type);
        }

        /// <summary>Lets a part close something of its own instead of the screen. True when one did.</summary>
        public bool TakeBack() => Parts.Values.Any(static part => part.Object.Active && part is ITakesBack over && over.TakeBack());

        public void Leave(int screen, string title)
        {
            (Screen, Title, focused) = (screen, title, Focus.Current);
            SetVisible(false);
        }

        public void Return()
        {
            SetVisible(true);
            Focus.Set(focused.Alive());
        }

        // A covered layer is only made invisible. Switched off, its lists, pop-ups and what is being tried on would begin anew.
        public void SetVisible(bool isVisible) => (group.Alpha, group.CatchesTouches) = (isVisible ? 1 : 0, isVisible);

        public void Renew()
        {
            foreach (var part in Parts.Values)
                if (part.Object.Active) (part as IRenews)?.Renew();
        }

        public void Close()
        {
            foreach (var part in Parts.Values) part.Object.Active = false;
            HasEnded = false;
        }
    }
}
