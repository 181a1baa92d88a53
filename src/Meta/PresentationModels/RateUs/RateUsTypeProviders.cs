/*
 * Supplies the type of the rating popup, with or without a reward. The rules answer through a
 * query, two fixed providers give constant answers, and the decorator switches between them. Its
 * override lives in memory only.
 */
using Pexa.Meta.Models.RateUs;

namespace Pexa.Meta.PresentationModels;

/// <summary>Tells whether the player gets a reward for rating the game.</summary>
public interface IRateUsTypeProvider
{
    RateUsTypeModel Model { get; }
}

public sealed class RateUsNetworkTypeProvider(IMediator mediator) : IRateUsTypeProvider
{
    /// <summary>
    /// Dispatches the query on every read, so the answer follows the rules' current state.
    /// </summary>
    public RateUsTypeModel Model => mediator.Dispatch(new RateUsQuery.GetPopupType());
}

public sealed class RateUsManualTypeProvider : IRateUsTypeProvider
{
    public RateUsTypeModel Model => new(RateUsPopupType.WithoutTeaser);
}

public sealed class RateUsManualWithRewardTypeProvider : IRateUsTypeProvider
{
    public RateUsTypeModel Model => new(RateUsPopupType.WithTeaser);
}

/// <summary>Uses the rule scripts' answer, unless a tester has overridden it.</summary>
public sealed class RateUsTypeProviderCheatDecorator(RateUsNetworkTypeProvider byRules) : IRateUsTypeProvider
{
    IRateUsTypeProvider? _byTester;

    /// <summary>
    /// The choice is made on each read, so an override also reaches objects that already hold this
    /// provider.
    /// </summary>
    public RateUsTypeModel Model => (_byTester ?? byRules).Model;

    /// <summary>
    /// True selects the type with a teaser, false the one without. A second call replaces the
    /// earlier override.
    /// </summary>
    public void Activate(bool doesRewardNeeded) =>
        _byTester = doesRewardNeeded ? new RateUsManualWithRewardTypeProvider() : new RateUsManualTypeProvider();

    public void Deactivate() => _byTester = null;
}
