namespace Pexa.Meta.PresentationModels;

public interface IHeroLevelUpNavigator
{
    /// <summary>
    /// Accepts the order and levels up the hero that it names. Fires when the window that shows the hero is queued.
    /// </summary>
    IObservable<Unit> OpenHeroUpgradeReward(Order order);
}

public sealed class HeroLevelUpNavigator(
    IUpgradeWindowModelFactory windows,
    IMediator mediator,
    IDialogDataQueue dialogs
) : IHeroLevelUpNavigator, IDisposable
{
    bool _isDisposed;

    public void Dispose() => _isDisposed = true;

    public IObservable<Unit> OpenHeroUpgradeReward(Order order)
    {
        var heroId = order.Delta.Loot.GetHeroPairForUpgrade().HeroId;
        return Observable
            .Defer(() => mediator.Dispatch(new AccountCommand.AcceptOrder(order.Id)))
            .SelectMany(_ => LevelUp(heroId));
    }

    IObservable<Unit> LevelUp(int heroId)
    {
        var hero = mediator.Dispatch(new HeroQuery.GetHeroUnitById(heroId));
        var loot = mediator.Dispatch(new HeroQuery.GetHeroLevelUpReward(hero));
        var window = windows.Create(hero, loot);
        return mediator.Dispatch(new HeroCommand.LevelUpHero(hero, loot)).Do(_ => Show(window));
    }

    /// <summary>Shows the window, unless the menus were left while the server was asked.</summary>
    void Show(FullScreenPopupData window)
    {
        if (!_isDisposed)
            dialogs.Enqueue(window);
    }
}
