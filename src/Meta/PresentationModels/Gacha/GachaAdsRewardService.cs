using Pexa.Meta.State.Helpers;

namespace Pexa.Meta.PresentationModels;

/// <summary>When the menus open, makes the gacha rolls that the player has earned with ads but never made.</summary>
public sealed class GachaAdsRewardService(IReadOnlyStateContainer<Player> state, IMediator mediator)
    : IInitializable,
        IDisposable
{
    readonly SerialDisposable _claim = new();

    public void Initialize() => TryClaim();

    public void Dispose() => _claim.Dispose();

    void TryClaim()
    {
        foreach (var button in state.GetUnclaimedGachaButtons().Take(1))
        {
            Log.Info($"[Gacha] claim gacha {button.BannerId} button {button.ButtonIndex}");
            _claim.Disposable = mediator
                .Dispatch(new GachaCommand.RollGachaCommand(button))
                .Subscribe(_ => TryClaim(), error => Log.Warning($"[Gacha] claim failed: {error.Message}"));
        }
    }
}
