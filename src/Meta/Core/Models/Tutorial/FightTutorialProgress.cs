/*
 * Lists the stages of the fight tutorial, from the sandbox fight to completion.
 */
namespace Pexa.Meta.Models;

public enum FightTutorialProgress
{
    SandboxFight,
    MatchmakingFight,
    Completed,
}
