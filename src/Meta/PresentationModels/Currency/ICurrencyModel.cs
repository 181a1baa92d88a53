using Pexa.Meta.Models.Currency;

namespace Pexa.Meta.PresentationModels;

/// <summary>An amount of one currency: a price or a reward.</summary>
public interface ICurrencyModel : IPoolablePresentationModel
{
    int CurrencyType { get; }
    long Amount { get; }
    CurrencySettings Settings { get; }
    bool InAppPrice { get; }
    string Text { get; }

    /// <summary>Changes the amount without notifying anybody.</summary>
    void UpdateAmount(long newAmount);
}

/// <summary>A counter of the wallet. It counts up from the amount that the player saw last.</summary>
public interface IPlayerCurrencyModel : IFlyableModel, ICurrencyModel, IButtonModel
{
    IObservable<(long From, long To)> PlayAnimation { get; }

    /// <summary>True if the amount differs from the one that the player saw last.</summary>
    bool Animate { get; }
    long GetLastAnimatedValue { get; }

    /// <summary>What the player has now, whatever the counter shows.</summary>
    long OwnedAmount { get; }

    /// <summary>The view calls this when it has finished counting. The present amount is
    /// then the one that the player saw last.</summary>
    void AnimationComplete();
}

public interface IButtonWithPrice : IButtonWithPriceState
{
    IReadOnlyList<ICurrencyModel> Price { get; }
    ILabelModel? DiscountLabel { get; }
}

/// <summary>A price button in the row of a dialog.</summary>
public interface IPoolableButtonWithPricePresentationModel : IButtonWithPrice, IButtonPresentationModel;
