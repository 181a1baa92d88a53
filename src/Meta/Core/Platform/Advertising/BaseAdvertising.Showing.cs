/*
 * Runs one video attempt as a small state machine for one subscriber. Start blocks the menus,
 * listens to the ad states and requests the video, and OnState then leads to one of two ends.
 * Finish reports whether the reward was earned, while Fail reports false after an error notice.
 * Both dispose the attempt first, and from then on OnState ignores further states.
 */
using System.Reactive;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.Platform.Advertising;

public abstract partial class BaseAdvertising
{
    /// <summary>Shows one video. Afterwards the menus are unblocked and the sound is restored, whatever the result
    /// is.</summary>
    sealed class Showing(BaseAdvertising ads, AdvertisingServices services, IObserver<bool> result) : IDisposable
    {
        readonly CompositeDisposable _whileRunning = [];
        readonly SerialDisposable _silence = new();
        bool _isRewarded;
        bool _isClosed;

        public IDisposable Start(AdPlace adPlace)
        {
            if (!ads.Initialized.Value)
            {
                result.OnNext(false);
                result.OnError(new InvalidOperationException("Ads are not initialized"));
                return this;
            }
            var canShow = CanShow(adPlace);
            _whileRunning.Add(services.Blocks.BlockWhileWaiting("Show advertising"));
            // The subscription must exist before TryShow, because ShowVideoImpl reports Init while
            // it is still running. Otherwise that state would be missed and the game wouldn't be
            // muted.
            _whileRunning.Add(ads.RewardedVideoAdStateChange.Subscribe(OnState));
            if (!canShow || !TryShow(adPlace))
                Fail();
            return this;
        }

        /// <summary>
        /// Also runs when the subscriber leaves early, so the menus and the sound are restored then
        /// too. Disposing twice has no further effect.
        /// </summary>
        public void Dispose()
        {
            _whileRunning.Dispose();
            _silence.Dispose();
        }

        /// <summary>Whether a video can be shown. If the ad network throws an exception, the answer is no, and the
        /// caller gets the exception.</summary>
        bool CanShow(AdPlace adPlace)
        {
            try
            {
                return ads.CanShowVideo(adPlace);
            }
            catch (Exception error)
            {
                Log.Error($"Failure captured during CanShowVideo(), error message: {error}");
                // This ends the result stream. Start still calls Fail afterwards, so the player
                // sees the notice, but the false that follows it is no longer delivered.
                result.OnError(error);
                return false;
            }
        }

        bool TryShow(AdPlace adPlace)
        {
            try
            {
                return ads.ShowVideoImpl(adPlace);
            }
            catch (Exception error)
            {
                Log.Error($"[ADS] The video can't be shown: {error}");
                // Unlike in CanShow, the exception isn't passed on. The result stays open, and the
                // caller gets false through Fail.
                return false;
            }
        }

        void OnState(RewardedVideoAdState state)
        {
            if (_whileRunning.IsDisposed)
                return;
            Log.Info($"[ADS] Switch state {state.State}");
            switch (state.State)
            {
                case ERewardedVideoAdState.Init:
                    // Only the first Init mutes. A second one would otherwise remember the muted
                    // volume 0 as the volume to restore.
                    _silence.Disposable ??= Silence();
                    break;
                case ERewardedVideoAdState.Failed:
                    Fail();
                    var error = state.AdvertisingError;
                    Log.Error(
                        $"[ADS] Advertising failed. Error code: {error.ErrorCode}, message:{error.ErrorDescription}"
                    );
                    break;
                case ERewardedVideoAdState.Closed:
                    OnClosed();
                    break;
                case ERewardedVideoAdState.Rewarded:
                    _isRewarded = true;
                    // The reward and the closing may come in either order, and the second of them
                    // finishes. With a wait of 3 seconds, a reward 2 seconds after closing gives
                    // true at once; without one, the result is false after 3 seconds.
                    if (_isClosed)
                        Finish();
                    break;
                case ERewardedVideoAdState.Clicked when _isRewarded && !_isClosed:
                    Log.Info(
                        $"[ADS] Clicked state invoked without closed, but with rewarded!. Placement {state.Placement} AdNetwork {state.AdNetwork}"
                    );
                    break;
            }
        }

        /// <summary>Ends the video, or waits a while for the reward, because some networks report it after the video
        /// was closed.</summary>
        void OnClosed()
        {
            _isClosed = true;
            Log.Info($"[ADS] Advertising closed. Is Rewarded - {_isRewarded}");
            // The sound returns as soon as the video closes, while the menus stay blocked until
            // the wait for the reward is over.
            _silence.Disposable = null;
            var wait = services.Settings.Settings.WaitForRewardTimeInSeconds;
            if (_isRewarded)
                Finish();
            else
                _whileRunning.Add(Streams.After(wait, unscaled: true).Subscribe(_ => GiveUpWaiting()));
        }

        void GiveUpWaiting()
        {
            Log.Error("[ADS] Timer expired. Advertising closed without reward.");
            // The tracking subscription belongs to the outer class, so it outlives this attempt,
            // which Finish disposes next.
            ads.TrackLateReward();
            Finish();
        }

        void Finish()
        {
            // Menus and sound are restored before the subscriber gets the result. The current
            // place and loot are cleared only after it, so the subscriber can still read them
            // while handling the value.
            Dispose();
            result.OnNext(_isRewarded);
            result.OnCompleted();
            ads.ClearCurrentVideo();
            ads._closed.Raise(Unit.Default);
        }

        void Fail()
        {
            Dispose();
            ads.ClearCurrentVideo();
            var confirmed = services.Notifier.CreateNotify("video_ads_error").Take(1).Do(_ => Log.Error("Ads failed"));
            // The caller gets false only once the notice has given its first value. The
            // subscription is kept in the outer class because this attempt is already disposed.
            ads._notices.Add(confirmed.Select(_ => false).Subscribe(result));
        }

        IDisposable Silence()
        {
            // The volume is read before muting: 0.8 becomes 0 and returns to 0.8 on disposal.
            var volume = services.Sound.Volume;
            SetSound(0, isOn: false);
            return Disposable.Create(() => SetSound(volume, isOn: true));
        }

        void SetSound(float volume, bool isOn)
        {
            Log.Info($"[ADS] EnableSound {isOn}");
            services.Sound.Volume = volume;
            services.Sound.Paused = !isOn;
        }
    }
}
