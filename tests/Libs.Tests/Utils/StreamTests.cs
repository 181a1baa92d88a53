/*
 * Tests reactive operators and the error reporting and push services that listen to observable
 * values. The operator tests push numbers through a subject, or key states through input devices,
 * and collect what comes out while the sandbox host moves time on. The service tests write to the
 * log and then look at what reached a test double or the host's own log. The nested classes answer
 * synchronously, so an effect can be asserted on the line after its cause.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Engine.Hosting;
using Engine.Input;
using Pexa.Platform;
using Pexa.Utils.Reactive;

namespace Kestro.Tests;

public sealed class StreamTests : IDisposable
{
    readonly Sandbox _box = new();
    readonly Subject<int> _source = new();
    readonly List<int> _got = [];

    public void Dispose() => _box.Dispose();

    [Fact]
    public void Samples_come_at_once_and_then_by_interval()
    {
        using var _ = _source.SampleResponsive(TimeSpan.FromSeconds(0.5)).Subscribe(_got.Add);
        // A value is its own time in tenths of a second. 0 passes at once, 5 and 10 are the first
        // at least 0.5 s after the last one passed, and 2, 6 and 9 are dropped rather than
        // delivered late.
        foreach (var (time, step) in new[] { (0, 0f), (2, 0.2f), (5, 0.3f), (6, 0.1f), (9, 0.3f), (10, 0.1f) })
        {
            _box.Host.RunFrame(step);
            _source.OnNext(time);
        }
        Assert.Equal([0, 5, 10], _got);
    }

    [Fact]
    public void A_key_counts_when_it_goes_down_and_not_while_it_is_held()
    {
        var devices = new InputDevices();
        var presses = new List<long>();
        // Frames last 0.125 s. The press in frame 2 counts, frame 3 only holds the key, frame 5
        // comes 0.375 s after the counted press and is too early, and frame 7 comes after 0.625 s.
        // The later "-F" runs when the subscription is gone.
        using (
            devices.ObserveKeyDown(Key.F, TimeSpan.FromSeconds(0.5)).Subscribe(_ => presses.Add(_box.Host.FrameCount))
        )
            Frames("-FF-F-F");
        Frames("-F");
        Assert.Equal([2, 7], presses);

        void Frames(string held)
        {
            foreach (var key in held)
            {
                // The devices move on before the key is set and the host runs, so one character is
                // the key's state for one frame.
                devices.NextFrame();
                devices.Set(Key.F, key == 'F');
                _box.Host.RunFrame(0.125f);
            }
        }
    }

    [Fact]
    public void One_subscription_serves_all_who_listen()
    {
        var subscribed = 0;
        var shared = Observable
            .Defer(() =>
            {
                subscribed++;
                return _source;
            })
            .Reuse(withBehavior: true);
        // The first listener gets the default 0, then 1. The second is given the current 1 on
        // joining, both get 2, and 3 reaches only the first: 0, 1, 1, 2, 2, 3.
        using (shared.Subscribe(_got.Add))
        {
            _source.OnNext(1);
            using (shared.Subscribe(_got.Add))
                _source.OnNext(2);
            _source.OnNext(3);
        }
        Assert.False(_source.HasObservers);
        Assert.Equal([0, 1, 1, 2, 2, 3], _got);
        // With the last listener gone the source was released, so this connects a second time and
        // begins at 0 again, not at the remembered 3.
        shared.Subscribe(_got.Add).Dispose();
        Assert.Equal((2, 0), (subscribed, _got[^1]));
    }

    [Fact]
    public void The_first_value_that_will_do_ends_it()
    {
        var done = 0;
        // 2 is the first value above 1 and completes the stream, so 3 would match too but comes
        // too late.
        _source.FirstOrDefaultWhere(value => value > 1).Subscribe(_got.Add, () => done++);
        foreach (var value in new[] { 0, 1, 2, 3 })
            _source.OnNext(value);
        Assert.Equal([2], _got);
        Assert.Equal(1, done);
    }

    [Fact]
    public void Errors_are_reported_once_and_push_waits_for_consent()
    {
        var player = new ObservableProperty<long>();
        var allowed = new ObservableProperty<bool>();
        var events = Engine.Scenes.LastingStage.Of(_box.Host).Create("App").Add<Kestro.Utils.ApplicationEventsHolder>();
        // One object is both push service and crash reporter, so Sent holds user id and error
        // reports in the order they arrived.
        var push = new Push();
        using var firebase = new FirebaseInitializer(allowed, push);
        using var logger = new CrashlyticsErrorsLogger(player, () => "w1", firebase, events, push);
        logger.Initialize();
        // Nothing is kept for later: this message is missing from Sent even after the service has
        // started.
        Log.Error("before there is a service");
        firebase.Initialize();
        player.Value = 77;
        // The same message twice gives one report.
        for (var i = 0; i < 2; i++)
            Log.Error("broken");
        // Cancelled requests are left out of the reports.
        Log.Error("request failed: ClientCanceled");
        Assert.Null(firebase.Token.Value);
        // Consent alone sets off the token request; until then the token stays null although the
        // service is initialized.
        allowed.Value = true;
        Assert.Equal("secret", firebase.Token.Value);
        Assert.Equal(["77-w1", "{\"msg\":\"broken\",\"trc\":\"\"}"], push.Sent);
        Assert.DoesNotContain(_box.Logged(LogLevel.Info), line => line.Contains("secret"));
    }

    [Fact]
    public void Without_a_service_the_log_tells_whose_error_it_is_and_which_rule_ran_last()
    {
        var player = new ObservableProperty<long>();
        var engine = new Rules();
        // This reporter writes its reports to the info log, which is where the test looks for
        // them.
        var reporter = new LogCrashReporter();
        var events = Engine.Scenes.LastingStage.Of(_box.Host).Create("App").Add<Kestro.Utils.ApplicationEventsHolder>();
        using var logger = new SentryOptionsConfiguration(player, () => "w1", events, reporter);
        using var keys = new JsKeyLogger(new SentryKeySetter(reporter), engine);
        logger.Initialize();
        keys.Initialize();
        player.Value = 77;
        // The last rule call becomes extra lines of the next report: the function's name and its
        // arguments.
        engine.Call("getShop", "[5]");
        for (var i = 0; i < 2; i++)
            Log.Error("broken");
        Log.Error("request failed: ClientCanceled");
        // Logged exceptions add no line here; only the first "broken" error does.
        Log.Exception(new InvalidOperationException("seen by the service itself"));
        Assert.Equal(
            [
                "Error report of 77-w1: {\"msg\":\"broken\",\"trc\":\"\"}\nLastJsFunction: getShop\nLastJsFunctionArgs: [5]",
            ],
            _box.Logged(LogLevel.Info)
        );
    }

    [Fact]
    public void What_a_service_catches_by_itself_is_sent_once_and_only_with_its_exception()
    {
        var events = Engine.Scenes.LastingStage.Of(_box.Host).Create("App").Add<Kestro.Utils.ApplicationEventsHolder>();
        using var logger = new SentryOptionsConfiguration(_source.Select(id => (long)id), () => "", events, new Push());
        var options = new Options();
        logger.Configure(options);

        var broken = new InvalidOperationException("broken");
        // The order matters, because the filter remembers exceptions. An error without an
        // exception is refused, "broken" passes the first time and is refused the second, and a
        // different exception passes. A warning passes without one.
        CaughtReport[] reports =
        [
            new(LogLevel.Warning, null),
            new(LogLevel.Error, null),
            new(LogLevel.Error, broken),
            new(null, broken),
            new(null, new InvalidOperationException("other")),
        ];
        Assert.False(options.CapturesLogErrors);
        Assert.Equal([true, false, true, false, true], reports.Select(options.BeforeSend));
    }

    sealed class Options : IErrorServiceOptions
    {
        /// <summary>
        /// Starts as true so that the test can see Configure turn it off.
        /// </summary>
        public bool CapturesLogErrors { get; set; } = true;
        public Func<CaughtReport, bool> BeforeSend { get; set; } = _ => true;
    }

    sealed class Rules : JsTools.IJsCallRecorder
    {
        public event Action? OnJsCallFunctionWithArgs;
        public string? SavedLastFuncName { get; private set; }
        public string? SavedLastFuncArgs { get; private set; }

        public void Call(string name, string args)
        {
            // Both values are stored before the event is raised, because its handlers get no
            // arguments and have to read them here.
            SavedLastFuncName = name;
            SavedLastFuncArgs = args;
            OnJsCallFunctionWithArgs?.Invoke();
        }
    }

    sealed class Push : IPushService, ICrashReporter
    {
        public readonly List<string> Sent = [];

        /// <summary>
        /// Never neither emits nor completes, so the token in the test can only come from
        /// RequestToken.
        /// </summary>
        public IObservable<string> Tokens => Observable.Never<string>();
        public IObservable<string> Messages => Observable.Never<string>();
        public bool TokenRegistrationOnInitEnabled { get; set; }

        public void CheckDependencies(Action<string> answer) => answer("Available");

        public void RequestToken(Action<string> answer) => answer("secret");

        public void SetUserId(string id) => Sent.Add(id);

        public void SetCustomKey(string key, string value) => Sent.Add(key + value);

        public void LogException(string message) => Sent.Add(message);
    }
}
