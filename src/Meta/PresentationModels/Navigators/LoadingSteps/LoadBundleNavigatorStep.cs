/*
 * Runs the content download of the loading screen as one stream, which completes when the game can
 * go on. Each attempt updates and measures the menu catalogue, downloads for the matches, then for
 * the menus, and finally puts the plain preloader back. The order matters: the size for the menus
 * is read first, so that the question and the progress bar can count both catalogues while the
 * match content is still downloading. The byte counts and the player's consent are fields, so they
 * outlive a failed attempt.
 */
using System.Globalization;
using Engine.Content;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform;
using Pexa.Meta.Platform.Common;

namespace Pexa.Meta.PresentationModels;

public interface ILoadBundleNavigatorStep : ILoadingNavigatorStep;

/// <summary>
/// Downloads new content, first for the matches, then for the menus. The player sees one question and one progress bar
/// for both. A failed download is repeated until it works.
/// </summary>
public sealed class LoadBundleNavigatorStep(
    DownloadableContent content,
    IPreloaderProvider preloader,
    IDialogDataQueue dialogDataQueue,
    IAppSettings<BundlesConfig> configSettings,
    ILocalizationProvider localization,
    ISleepBlocker sleepBlocker,
    ITutorialStepAnalyticsLogMessenger? analytics = null
) : ILoadBundleNavigatorStep
{
    const string DownloadingAlias = "bundle_downloading_content_set";
    const string DOWNLOADABLE_LABEL = "downloadable";
    const double Megabyte = 1 << 20;
    const float RetrySeconds = 5;

    long _menuBytes;
    long _matchBytes;
    /// <summary>
    /// Set only by a click on the dialog's button and kept when an attempt fails, so a retry
    /// doesn't ask again.
    /// </summary>
    bool _isConfirmed;

    long TotalBytes => _menuBytes + _matchBytes;

    /// <summary>
    /// Nothing runs before the subscription, so the start is logged when the step's turn comes. The
    /// finish is logged on completion, also when there is no server and nothing was downloaded.
    /// </summary>
    public IObservable<Unit> GetStep() =>
        Observable
            .Defer(() =>
            {
                analytics?.SendLogs(TutorialStepLogName.StartBundles);
                return content.HasServer ? DownloadUntilItWorks() : Observable.Empty<Unit>();
            })
            .Do(_ => { }, () => analytics?.SendLogs(TutorialStepLogName.FinishBundles));

    public static string FormatProgressString(
        string text,
        long downloadedBytes,
        long totalBytesToDownload,
        long bytesPerSecond,
        float progress
    )
    {
        return FormattableString.Invariant(
            $"{text}: {Whole(progress * 100)}% ({Whole(downloadedBytes / Megabyte)} / {Whole(totalBytesToDownload / Megabyte)} Mb) - {Whole(bytesPerSecond / Megabyte)} Mb/s"
        );

        // Halves go up, unlike with the default rounding to even: a progress of 0.125 is shown as
        // 13%, and 2,621,440 bytes, which are 2.5, as 3 Mb.
        static long Whole(double number) => (long)Math.Round(number, MidpointRounding.AwayFromZero);
    }

    /// <summary>
    /// Downloads, and tries again after a pause if that fails. The computer is kept awake only during an attempt.
    /// </summary>
    IObservable<Unit> DownloadUntilItWorks() =>
        Observable
            .Using(sleepBlocker.Block, _ => Download())
            .Catch(
                (Exception error) =>
                {
                    Log.Warning($"[Bundles] The download failed and will be tried again: {error.Message}");
                    Show("bundle_downloading_error");
                    return AfterPause(DownloadUntilItWorks);
                }
            );

    /// <summary>
    /// Concat starts a part only when the one before it has completed. Defer postpones the calls
    /// themselves, because DownloadForMenus reads the menus' size as soon as it is called, and
    /// Finish changes the preloader at once.
    /// </summary>
    IObservable<Unit> Download() =>
        Observable.Concat(
            UpdateMenuCatalogue(),
            Observable.Defer(DownloadForMatches),
            Observable.Defer(DownloadForMenus),
            Observable.Defer(Finish)
        );

    /// <summary>
    /// Updates the catalogue of the menus. If the server can't be reached, the menus keep the catalogue that they have.
    /// </summary>
    IObservable<Unit> UpdateMenuCatalogue() =>
        content
            .Menus.Check()
            .SelectMany(changed =>
                changed.Length == 0
                    ? Observable.Return(Unit.Default)
                    : content.Menus.Update().Do(_ => content.Menus.CleanCache())
            )
            .Catch(
                (Exception error) =>
                {
                    // The error becomes a normal value here, so the size is still read afterwards
                    // and the attempt goes on to the matches.
                    Log.Warning($"[Bundles] The menus keep their content: {error.Message}");
                    return Observable.Return(Unit.Default);
                }
            )
            .Do(_ => _menuBytes = content.Menus.SizeOf(DOWNLOADABLE_LABEL));

    /// <summary>
    /// SelectMany waits for the stream of each state as well as for Load, so an unanswered question
    /// also holds up the menus' download.
    /// </summary>
    IObservable<Unit> DownloadForMatches() => content.Matches.Load(ContentDelivery.All).SelectMany(OnMatchContent);

    /// <summary>
    /// Shows the state of the match content's download. The download continues when the returned stream completes.
    /// </summary>
    IObservable<Unit> OnMatchContent(ContentUpdateState state)
    {
        var matches = content.Matches;
        Log.Info($"[Bundles] ContentUpdateState: {state}");
        switch (state)
        {
            case ContentUpdateState.DownloadingCatalogInfo:
                Show("bundle_downloading_catalog_info");
                break;
            case ContentUpdateState.DownloadingCatalogs:
                Show("bundle_downloading_catalogs");
                break;
            case ContentUpdateState.DownloadingContentSet:
                // Paused before the player is asked, and resumed by the answer. If no question is
                // needed, Confirm fires at once and the pause ends immediately.
                matches.IsPaused = true;
                _matchBytes = matches.SizeOf(ContentDelivery.All);
                ShowProgress(() => matches.DownloadedBytes);
                return Confirm().Do(_ => matches.IsPaused = false);
            case ContentUpdateState.NoContentAvailable:
                Show("bundle_no_content_available");
                // Loads again within the same attempt, so the catalogue of the menus isn't checked
                // a second time.
                return AfterPause(DownloadForMatches);
        }
        // The remaining states need no waiting; an empty stream lets Load alone decide when this
        // part ends.
        return Observable.Empty<Unit>();
    }

    IObservable<Unit> DownloadForMenus()
    {
        if (_menuBytes == 0)
            return Observable.Empty<Unit>();
        // The match content counts as done here. With 30 MB for the matches and 10 MB for the
        // menus, 5 MB of the latter put the bar at 35/40, or 87.5%.
        ShowProgress(() => _matchBytes + content.Menus.DownloadedBytes);
        return Confirm().SelectMany(_ => content.Menus.Download(DOWNLOADABLE_LABEL));
    }

    IObservable<Unit> Finish()
    {
        Log.Info("[Bundles] Meta bundles dependencies ready");
        content.Matches.CleanCache();
        preloader.Hide();
        preloader.ShowBasicPreloader();
        return Streams.NextFrame();
    }

    /// <summary>Asks the player to confirm the download. They are asked once for both catalogues.</summary>
    IObservable<Unit> Confirm()
    {
        if (_isConfirmed)
            return Observable.Return(Unit.Default);
        if (!configSettings.Settings.PopupRequired)
        {
            Log.Info("[Bundles] Skipping download confirmation dialog");
            return Observable.Return(Unit.Default);
        }
        var megabytes = Math.Round(TotalBytes / Megabyte).ToString(CultureInfo.InvariantCulture);
        var ok = ButtonPresentationModel.OkButton;
        var message = LabelModel.Alias("bundles_download_confirmation_message", megabytes);
        dialogDataQueue.Enqueue(
            new MessagePopupData(
                LabelModel.Alias("system_message_warning_titile"),
                message,
                new PoolableButtonsPresentationModel(ok),
                DialogsQueuePriority.System,
                showHelpButton: true
            )
        );
        // Fires and completes on the first click, which is what lets the caller's download go on.
        return ok.OnClick.Take(1).Do(_ => _isConfirmed = true);
    }

    /// <summary>
    /// Takes a function so that the next stream is built after the pause, not before it. Unscaled
    /// time keeps the wait the same when the game's time is slowed or stopped.
    /// </summary>
    static IObservable<Unit> AfterPause(Func<IObservable<Unit>> next) =>
        Streams.After(RetrySeconds, unscaled: true).SelectMany(_ => next());

    void Show(string alias)
    {
        preloader.Hide();
        preloader.ShowBasicPreloader(LabelModel.Alias(alias));
    }

    void ShowProgress(Func<long> downloaded)
    {
        var text = localization.Get(DownloadingAlias).Value;
        // Starts from the bytes that are already there, so that they don't count as speed in the
        // first sample.
        var speed = new SpeedSampler(downloaded());
        preloader.Hide();
        preloader.ShowBasicPreloader(
            LabelModel.Alias(DownloadingAlias),
            Progress,
            () => FormatProgressString(text, downloaded(), TotalBytes, speed.Sample(downloaded()), Progress())
        );

        // A total of zero is divided as 0 / 1, which gives 0 instead of NaN.
        float Progress() => (float)downloaded() / Math.Max(TotalBytes, 1);
    }

    /// <summary>Measures the download speed in bytes per second. Call <see cref="Sample"/> once a frame.</summary>
    sealed class SpeedSampler(long lastSample)
    {
        float _elapsed;
        long _speed;

        public long Sample(long downloaded)
        {
            // Each call adds the whole frame's time, so a second call in one frame would count it
            // twice. Until more than a second has passed, the previous speed is returned, at first
            // 0.
            _elapsed += GameHost.Current!.Time.UnscaledDelta;
            if (_elapsed <= 1)
                return _speed;
            _elapsed = 0;
            _speed = downloaded - lastSample;
            lastSample = downloaded;
            return _speed;
        }
    }
}
