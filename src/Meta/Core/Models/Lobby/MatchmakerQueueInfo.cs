/*
 * Gives a queue's game, player limit and lose-streak threshold for bots.
 */
namespace Pexa.Meta.Models.Matcmaking;

public sealed record MatchmakerQueueInfo(string Game, int MaxPlayers, int LoseStreakNeededForBots);
