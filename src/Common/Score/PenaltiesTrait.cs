using Engine.Scenes.Authored;

namespace Pexa.Common.Score;

/// <summary>Sets the penalties for dying, from this level on.</summary>
sealed class PenaltiesTrait : SceneTrait<PenaltiesTrait.Penalties>
{
    public sealed class Penalties
    {
        public int Death { get; set; }

        /// <summary>Penalty for a death that nobody else has caused.</summary>
        public int Suicide { get; set; }
    }

    protected override void Build(AuthoredObject target, Penalties value)
    {
        // A world that only shows the level has no combat rules.
        if (!target.World.HasSingleton<KillScoreSettings>())
            return;
        ref var settings = ref target.World.Singleton<KillScoreSettings>();
        settings.DeathPenalty = value.Death;
        settings.SuicidePenalty = value.Suicide;
    }
}
