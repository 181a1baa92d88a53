using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Hosting;
using Engine.Injection;
using Pexa.Utils.Reactive;

namespace Pexa.Platform;

public interface IFirebaseInitializeStatus
{
    IReadOnlyObservableProperty<bool> FirebaseAvailable { get; }
}

public interface IFirebaseTokenHolder
{
    /// <summary>Token that push messages are sent to; null until the service has issued one.</summary>
    IReadOnlyObservableProperty<string?> Token { get; }
}

/// <summary>Push message service of a build that has one. Its callbacks run on the main thread.</summary>
public interface IPushService
{
    /// <summary>Reports the state of the service; "Available" means that it can be used.</summary>
    void CheckDependencies(Action<string> answer);
    IObservable<string> Tokens { get; }

    /// <summary>Senders of the received messages.</summary>
    IObservable<string> Messages { get; }
    bool TokenRegistrationOnInitEnabled { get; set; }
    void RequestToken(Action<string> answer);
}

/// <summary>Starts the push message service, and registers for messages once the player allows them. Without a service,
/// <see cref="FirebaseAvailable"/> stays false.</summary>
public sealed class FirebaseInitializer(IObservable<bool> notificationsActivated, IPushService? service = null)
    : IFirebaseInitializeStatus,
        IFirebaseTokenHolder,
        IInitializable,
        IDisposable
{
    readonly ObservableProperty<string?> _token = new();
    readonly ObservableProperty<bool> _firebaseAvailable = new();
    readonly SerialDisposable _notificationsActivatedDisposable = new(),
        _refresherDisposables = new();

    public IReadOnlyObservableProperty<bool> FirebaseAvailable => _firebaseAvailable;
    public IReadOnlyObservableProperty<string?> Token => _token;

    public void Initialize()
    {
        Log.Info("[Firebase] Start initialize Firebase services.");
        service?.CheckDependencies(status =>
        {
            Log.Info($"[Firebase] Status {status}");
            if (status != "Available")
            {
                Log.Error($"Could not resolve all Firebase dependencies: {status}");
                return;
            }
            _firebaseAvailable.Value = true;
            _notificationsActivatedDisposable.Disposable = notificationsActivated
                .FirstOrDefaultWhere(active => active)
                .Subscribe(_ => Register(service));
        });
    }

    void Register(IPushService service)
    {
        _refresherDisposables.Disposable = new CompositeDisposable(
            service.Tokens.Subscribe(SetToken),
            service.Messages.Subscribe(sender => Log.Info($"[FIREBASE] Received a new message from: {sender}"))
        );
        Log.Info($"[FIREBASE] TokenRegistrationOnInitEnabled:{service.TokenRegistrationOnInitEnabled}");
        service.TokenRegistrationOnInitEnabled = false;
        service.RequestToken(SetToken);
    }

    /// <summary>Stores the token, but doesn't log it: whoever knows it can send messages to the player.</summary>
    void SetToken(string token)
    {
        _token.Value = token;
        Log.Info("[FIREBASE] Received Registration Token");
    }

    public void Dispose()
    {
        _notificationsActivatedDisposable.Dispose();
        _refresherDisposables.Dispose();
    }
}
