/*
 * Keeps the linked logins of the current save as two reactive flags and the account itself.
 * Initialize starts the first fetch and repeats it when the updater asks for one. Each fetch runs
 * through UpdateAccounts, which waits for a connection, queries the accounts and hands the
 * response to SetValues. Until a response arrives both flags are false, so CurrentAuthType is
 * Device.
 */
using System.Reactive.Disposables;
using Engine.Hosting;
using Engine.Injection;
using Engine.Reactive;
using Kestro.Mediator;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Accounts;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Tells whether the maker's account and the platform's login are linked to the current save.</summary>
public interface IAccountProvider
{
    IReadOnlyReactiveProperty<bool> HasQuorlId { get; }
    IReadOnlyReactiveProperty<bool> HasPlatformLogin { get; }
    quibDTO.Account? QuorlIdAccount { get; }
    AuthType CurrentAuthType { get; }

    void UpdateAccounts();
}

public sealed class AccountProvider(
    IMediator mediator,
    ISecondaryGameService secondaryGameService,
    IAccountUpdater accountUpdater,
    INetworkConnectionStateObserver connection
) : IAccountProvider, IInitializable, IDisposable
{
    readonly ReactiveProperty<bool> _hasQuorlId = new();
    readonly ReactiveProperty<bool> _hasPlatformLogin = new();
    readonly SerialDisposable _disposable = new();
    IDisposable? _accountUpdateDisposable;

    public IReadOnlyReactiveProperty<bool> HasQuorlId => _hasQuorlId;
    public IReadOnlyReactiveProperty<bool> HasPlatformLogin => _hasPlatformLogin;
    public quibDTO.Account? QuorlIdAccount { get; private set; }
    public AuthType CurrentAuthType =>
        _hasQuorlId.Value ? AuthType.Quorl
        : _hasPlatformLogin.Value ? secondaryGameService.AuthType
        : AuthType.Device;

    public void Initialize()
    {
        // An update that is already pending is left to the subscription below, so that the
        // accounts aren't fetched twice.
        if (!accountUpdater.MustUpdate.Value)
            UpdateAccounts();
        _accountUpdateDisposable = accountUpdater
            .MustUpdate.Where(must => must)
            .Subscribe(_ =>
            {
                UpdateAccounts();
                accountUpdater.Consume();
            });
    }

    /// <summary>
    /// Assigning to the serial disposable drops the previous fetch, so a late response to it can't
    /// overwrite newer values. An error ends the subscription, and another call is then needed to
    /// try again.
    /// </summary>
    public void UpdateAccounts() =>
        _disposable.Disposable = connection
            .WhenEstablished()
            .SelectMany(_ =>
                mediator.Dispatch(new AccountQuery.GetAccounts([AuthType.Quorl, secondaryGameService.AuthType]))
            )
            .Subscribe(SetValues, error => Log.Warning($"The linked accounts stay as they were: {error.Message}"));

    public void Dispose()
    {
        _accountUpdateDisposable?.Dispose();
        _disposable.Dispose();
        _hasQuorlId.Dispose();
        _hasPlatformLogin.Dispose();
    }

    void SetValues(pexaDTO.GetAccountResponse response)
    {
        // Set before the flags, so that a subscriber to HasQuorlId already finds the matching
        // account. HasPlatformLogin still has its former value at that moment.
        QuorlIdAccount = response.AllAccounts.FirstOrDefault(account => account.AuthType == AuthType.Quorl);
        _hasQuorlId.Value = QuorlIdAccount != null;
        _hasPlatformLogin.Value = response.AllAccounts.Any(account =>
            account.AuthType == secondaryGameService.AuthType
        );
    }
}
