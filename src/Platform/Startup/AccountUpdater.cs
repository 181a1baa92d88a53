/*
 * Holds one flag that SetUpdateAccount raises and Consume lowers, while observers follow it
 * through MustUpdate. It doesn't count: two requests before a Consume are settled by that one
 * call.
 */
using Pexa.Utils.Reactive;

namespace Pexa.Platform;

public interface IAccountUpdater
{
    IReadOnlyObservableProperty<bool> MustUpdate { get; }
    void SetUpdateAccount();
    void Consume();
}

/// <summary>Remembers that the account data must be requested again.</summary>
public sealed class AccountUpdater : IAccountUpdater
{
    readonly ObservableProperty<bool> _mustUpdate = new();

    public IReadOnlyObservableProperty<bool> MustUpdate => _mustUpdate;

    public void SetUpdateAccount() => _mustUpdate.Value = true;

    public void Consume() => _mustUpdate.Value = false;
}
