using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage;

/// <summary>The garage as the player enters it: his car, what he can do with it, and the way out to the road.</summary>
[OnScreens(ScreenId.Main)]
public sealed partial class MainScreen : Component
{
    /// <summary>The pictures of all destinations, as far as they are loaded.</summary>
    private readonly Sprite?[] pictures = new Sprite?[Destinations.All.Count];

    protected override void OnWake()
    {
        this.Holds(Layout());
        places.SetSilently(Destinations.Chosen);
        places.Changed.Add(Choose);
        SpecialMode.Instance?.SetInvitationPlaces(previewParents);
        Identity.Loaded.RefreshWhileShown(this, Describe);
        LocalizationService.Instance.OnChangeLocalization.RefreshWhileShown(this, Describe);
        MoneyOffers.Changed.RefreshWhileShown(this, ShowClub);
        Passes.MembershipChanged.RefreshWhileShown(this, ShowClub);
        CarManager.OnCarChangedInGarage.RefreshWhileShown(this, Describe);
        CarManager.instance?.OnCurrentCarChanged.RefreshWhileShown(this, Describe);
        CarManager.instance?.Building.RefreshWhileShown(this, waiting.Show);
    }

    protected override void OnEnabled()
    {
        PlayfabController.CountPastFeats();
        StartRoutine(ShowPlaces());
    }

    protected override void OnFrame() => done?.Count = Journal.Now.Done;

    private void Describe()
    {
        place.Text = LocalizationService.Instance.GetTextByKey(Destinations.All[Destinations.Chosen].Text);
        car.Object.Active = CarPark.Now.Current is not null;
        // Whoever has a car was invited to the training race before he chose it, so now he is offered the first skills test until he has driven it.
        firstSteps.Object.Active = car.Object.Active && SoloPlay.IsFirstCourseUnfinished;
        training.Object.Active = !firstSteps.Object.Active;
        if (CarPark.Now.Current is not { } current || CarList.Find(current.carName) is not { } model) return;
        // The class follows from the cards on the car. Until they are known, the model's class is shown.
        var cards = current.carInstalledCards.Values;
        (make.Text, name.Text) = (model.Make, model.Name);
        rank.Text = cards.Count > 0 ? $"{CarClasses.Of(Tacom.CalculateRateStatic(cards))}" : model.Class;
    }

    private void ShowClub() => club?.Object.Active = MoneyOffers.AreShown || Passes.Now.Membership is { status: true };

    private void Choose(int index)
    {
        Destinations.Chosen = index;
        SoundManager.instance?.PlayClip(SoundManager.instance.chooseDetail);
        choice.Close();
        ShowChosen();
        Describe();
    }

    private void ShowChosen()
    {
        chosen.Sprite = pictures[Destinations.Chosen];
        chosen.Object.Active = chosen.Sprite is not null;
    }

    private IEnumerator ShowPlaces()
    {
        foreach (var index in Destinations.ByInterest)
        {
            var load = Assets.LoadAsync<Sprite>("PlacePictures/" + Destinations.All[index].Scene);
            yield return load;
            Hang(index, load.Result);
        }
    }

    private void Hang(int index, Sprite? picture)
    {
        if (pictures[index] == picture) return;
        views[index].Sprite = pictures[index] = picture;
        views[index].FadeIn();
        if (index == Destinations.Chosen) ShowChosen();
    }

    private static void Drive() => RoomListController.InsteadOfSearch(static () =>
    {
        Engine.Audio.Sound.Play("event:/Garage/Leave");
        SceneLoader.Open(Destinations.All[Destinations.Chosen].Scene);
    });
}
