/*
 * Waits for messages that ask for a match server's log, and saves that log as a local file. Each
 * message makes it read the service settings again, turn the environment's name into an id, query
 * the link through the mediator, and then download from that link. Initialize has to run first,
 * since it makes the subscription; Dispose ends both it and a running download. Failures are only
 * logged, so the sender of the message gets no answer.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Content;
using Engine.Injection;
using Engine.Reactive;
using Kestro.Libs.IO;
using Kestro.Logs;
using Kestro.WebRequest;
using Pexa.Matchmaking;
using Pexa.Messages;

namespace Pexa.Meta.Operations;

/// <summary>Downloads the log of a match server for a tester, and saves it beside the game's own log.</summary>
public sealed class GetServerLogFileHandler(IMediator mediator, IKestroWebDownload web, ContentFolder content)
    : IInitializable,
        IDisposable
{
    const int TimeoutSeconds = 60;

    readonly SerialDisposable _messageSubscription = new();
    /// <summary>
    /// Holds one operation at a time: assigning a new subscription disposes the previous one, so a
    /// second message cancels a download that is still running.
    /// </summary>
    readonly SerialDisposable _download = new();
    EngineServicesSettings? _settings;

    public void Initialize() =>
        _messageSubscription.Disposable = MessageBroker
            .Default.Receive<GetServerLogFileMessage>()
            .Subscribe(message =>
            {
                LoadSettings();
                GetLogFileLink(message);
            });

    public void Dispose()
    {
        _messageSubscription.Dispose();
        _download.Dispose();
    }

    /// <summary>
    /// On a ContentException the settings of an earlier call stay in use. If there were none,
    /// _settings stays null, and GetLogFileLink reports the environment as not found.
    /// </summary>
    public void LoadSettings()
    {
        try
        {
            _settings = new AuthoredJson().Read<EngineServicesSettings>(content, "menus/EngineServices.json");
        }
        catch (ContentException error)
        {
            Log.Exception(error);
        }
    }

    public void GetLogFileLink(GetServerLogFileMessage message)
    {
        var environmentId = _settings?.Environments.Find(environment => environment.Name == message.Env)?.Id;
        if (string.IsNullOrWhiteSpace(environmentId))
        {
            Log.Info($"[GetLogFileLink] Environment '{message.Env}' not found");
            return;
        }

        var name = ArchiveNameOf(message.LogFile);
        if (name == null || message.ServerId == 0)
        {
            Log.Info("[GetLogFileLink] Skip getting logfile");
            return;
        }

        _download.Disposable = mediator
            .Dispatch(new CheatGetLogFileLink(environmentId, message.ServerId, message.LogFile))
            .SelectMany(link => Download(link, Path.Combine(LogPathUtils.LogPath, name)))
            .Subscribe(
                path => Log.Info($"[GetLogFileLink] Downloaded: {path}"),
                error => Log.Error($"[GetLogFileLink] Error: {error.Message}")
            );
    }

    /// <summary>Returns a name for the archive; null if none is left. Only the last part of the path is used, because
    /// the name comes from a server.</summary>
    static string? ArchiveNameOf(string? logFile)
    {
        // Splits at both kinds of slash and at the colon, so "logs/a\match7.log" gives
        // "match7.log" and then "match7.zip". A name made only of dots, such as "..", gives null.
        var name = (logFile ?? "").Split('/', '\\', ':')[^1];
        return string.IsNullOrWhiteSpace(name.Trim('.')) ? null : name.Replace(".log", ".zip");
    }

    /// <summary>Downloads the file. It only appears at the path once it is complete.</summary>
    IObservable<string> Download(string link, string path) =>
        Observable.Create<string>(observer =>
        {
            FilesUtil.CreateDirectory(LogPathUtils.LogPath);
            FilesUtil.DeleteFile(path);
            var request = web.DownloadFile(new(link, path, Succeed, Fail, timeout: TimeoutSeconds));
            // Rx calls this when the subscription ends, also after success or failure, so Abort
            // can reach a request that has already finished.
            return request.Abort;

            void Succeed(KestroWebRequest _)
            {
                observer.OnNext(path);
                observer.OnCompleted();
            }

            void Fail(KestroWebRequest failed) => observer.OnError(new IOException(failed.Error));
        });
}
