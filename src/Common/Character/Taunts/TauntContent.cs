namespace Pexa.Common.Character.Taunts;

/// <summary>All taunts, read from content/taunts.json once and shared by all worlds.</summary>
public sealed class TauntContent
{
    const string File = "taunts.json";

    readonly Authored _taunts;

    sealed class Taunt : TauntClipsBlobData
    {
        /// <summary>Id of the animation clip.</summary>
        public Hash128 Clip { get; set; }
    }

    sealed class Authored
    {
        public int AnimatorSlot { get; set; }
        public Taunt Default = new();

        /// <summary>The taunts; a taunt's id is its index in this list.</summary>
        public Taunt[] Taunts = [];
    }

    public TauntContent(ContentFolder content)
    {
        _taunts = new AuthoredJson().Read<Authored>(content, File);
        foreach (var (id, taunt) in _taunts.Taunts.Prepend(_taunts.Default).Index())
            if (!(taunt.Duration > 0) || taunt.LoopPhaseStartTime is < 0 || taunt.LoopPhaseStartTime >= taunt.Duration)
                throw new ContentException(
                    $"{content.PathOf(File)}: {(id == 0 ? "the default taunt" : $"taunt {id - 1}")} needs a "
                        + $"{nameof(taunt.Duration)}, and a {nameof(taunt.LoopPhaseStartTime)} before its end."
                );
        foreach (var taunt in _taunts.Taunts.Where(taunt => taunt.LocalSoundVersion.Length == 0))
            taunt.LocalSoundVersion = taunt.GlobalSoundVersion;
    }

    public int Count => _taunts.Taunts.Length;

    /// <summary>Returns a taunt's clip, and the time in seconds at which it makes the best still picture.</summary>
    public (Hash128 Clip, float Moment) BestMomentOf(int id) =>
        (_taunts.Taunts[id].Clip, _taunts.Taunts[id].DeathCardTimeStep);

    public void AddTo(World world)
    {
        world.SetSingleton(new TauntClipsData { Taunts = new TauntClipsBlob(_taunts.Default, _taunts.Taunts) });
        world.SetSingleton(
            new TauntClipsAnimationsData
            {
                Clips = new TauntClipsAnimationsDataBlob(
                    _taunts.Default.Clip,
                    [.. _taunts.Taunts.Select(taunt => taunt.Clip)]
                ),
                TauntSlot = _taunts.AnimatorSlot,
            }
        );
    }
}
