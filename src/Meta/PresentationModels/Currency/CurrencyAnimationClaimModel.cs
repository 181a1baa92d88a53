using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>Starts the animation in which icons of a currency fly to its counter. Only counters that
/// are visible at that moment take part.</summary>
public interface ICurrencyAnimationClaimModel
{
    IObservable<(int Type, int Amount, RectTransform Source, Action? Complete)> CurrencyClaimObservable { get; }
    IObservable<(int Type, int Amount, Vector3 Position, Action? Complete)> CurrencyClaimPositionObservable { get; }
    void Claim(int type, int amount, RectTransform source, Action? complete = null);
    void Claim(int type, int amount, Vector3 position, Action? complete = null);
}

public sealed class CurrencyAnimationClaimModel : ICurrencyAnimationClaimModel
{
    readonly ReactiveEvent<(int, int, RectTransform, Action?)> _onClaim = new();
    readonly ReactiveEvent<(int, int, Vector3, Action?)> _onPositionClaim = new();

    public IObservable<(int Type, int Amount, RectTransform Source, Action? Complete)> CurrencyClaimObservable =>
        _onClaim;
    public IObservable<(int Type, int Amount, Vector3 Position, Action? Complete)> CurrencyClaimPositionObservable =>
        _onPositionClaim;

    public void Claim(int type, int amount, RectTransform source, Action? complete = null) =>
        _onClaim.Raise((type, amount, source, complete));

    public void Claim(int type, int amount, Vector3 position, Action? complete = null) =>
        _onPositionClaim.Raise((type, amount, position, complete));
}

/// <summary>A counter that icons fly to. Its streams carry the claims of all
/// types, of which the view picks its own.</summary>
public interface IFlyableModel : IPoolablePresentationModel
{
    IObservable<(int Type, int Amount, RectTransform Source, Action? Complete)> ClaimObservable { get; }
    IObservable<(int Type, int Amount, Vector3 Position, Action? Complete)> ClaimPositionObservable { get; }
}

/// <summary>A counter that icons fly to outside the wallet.</summary>
public interface IFlyableImageModel : IFlyableModel
{
    /// <summary>Type of the claims that this counter reacts to.</summary>
    int GroupType { get; }
    string Icon { get; }
}

public sealed class FlyableImageModel(int type, string icon, ICurrencyAnimationClaimModel claimModel)
    : IFlyableImageModel
{
    public PoolableComponentType Type => PoolableComponentType.FlyableImage;
    public int GroupType => type;
    public string Icon => icon;
    public IObservable<(int Type, int Amount, RectTransform Source, Action? Complete)> ClaimObservable =>
        claimModel.CurrencyClaimObservable;
    public IObservable<(int Type, int Amount, Vector3 Position, Action? Complete)> ClaimPositionObservable =>
        claimModel.CurrencyClaimPositionObservable;
}
