global using Loom;
global using Loom.Entities;
global using Loom.Trees;
global using Tilewake.Ai;
global using Tilewake.Entities;
global using Tilewake.Foundation;
global using Tilewake.Frame;
global using Tilewake.Living;
global using Tilewake.Outside;
global using Tilewake.Persistence;
global using Tilewake.Progression;
global using Tilewake.SettlementBot;
global using Tilewake.Settlements;
global using Tilewake.Tools;
global using Tilewake.Wiring;
global using Tilewake.World;
global using Version = Tilewake.Persistence.Version;

// Entities, uids and substitutes are static, so tests can't run in parallel
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
