using Benchmarks;

var report = new Report(args.FirstOrDefault() ?? "");
EntityCases.Run(report);
FrameCases.Run(report);
return report.Close();
